import * as audio from "../../../../platform/audio";
import { SILENT } from "../../../../platform/audioTypes";
import { makeFolder, writeText } from "../../../../platform/files";
import * as pickers from "../../../../platform/pickers";

/** Makes the file picker return a sound of this length. Returns the address of its file, by default the picker's copy. */
export async function offerRecording({
  name = "song.mp3",
  mimeType = "audio/mpeg",
  seconds = 20,
  folder = pickers.pickedFilesFolder,
} = {}) {
  const uri = folder + name;
  await makeFolder(folder);
  await writeText(uri, "sound");
  jest.spyOn(pickers, "pickDocument").mockResolvedValue({ uri, name, mimeType, size: 5 });
  const player: audio.AudioPlayer = {
    snapshot: () => ({ ...SILENT, isLoaded: true, duration: seconds }),
    subscribe: () => () => undefined,
    replace: async () => undefined,
    play: () => undefined,
    pause: () => undefined,
    seek: async () => undefined,
    release: () => undefined,
  };
  jest.spyOn(audio, "createAudioPlayer").mockReturnValue(player);
  return uri;
}
