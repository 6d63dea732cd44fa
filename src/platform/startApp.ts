export { rollBackIfOnTrial, startApp } from "./native/ota/startApp";
