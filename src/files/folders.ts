import { cacheFolder, documentsFolder } from "../platform/files";

/** Returns an empty text if the phone has no such root folder. */
const below = (root: string, folder: string) => (root ? root + folder : "");

/** Temporary working files, one subfolder per category. */
export const SARVO_TEMP_ROOT = below(cacheFolder, "sarvo-temp/");
/** Working copies of source audio. */
export const SARVO_SOURCE_ROOT = below(documentsFolder, "sarvo-source-work/");
export const AI_VIDEO_PREVIEW_CACHE_DIR = below(cacheFolder, "sarvo-ai-video-preview/");
export const REMOTE_MEDIA_ROOT = below(cacheFolder, "sarvo-remote-media/");
