export { leaveScriptsOnTrial, startScripts } from "./native/ota/startScripts";
