export { startScripts } from "./native/ota/startScripts";
