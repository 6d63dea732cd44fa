/*
 * Shows one finished advert with its length, price and script, an audio player and a save button.
 * Playback and transfers belong to the studio and are shared between adverts. The card therefore
 * finds its own part by the advert's id, which is both the playback key and the transfer key.
 */
import { StyleSheet, View } from "react-native";
import { rialsText } from "../../../lib/money";
import { row, SV_SPACE, SVIcon, SVLiveRegion, SVSurface, SVText, useSVTheme } from "../../../ui";
import { SVAiResultActions } from "../shared/controls/SVAiResultActions";
import { SVAudioPlayerTransport } from "../shared/controls/SVAudioPlayerTransport";
import type { AiVoiceAdRecord } from "./advertOrder";
import type { AiVoiceStudio } from "./useAiVoiceStudio";

interface AdvertCardProps {
  advert: AiVoiceAdRecord;
  studio: Pick<AiVoiceStudio, "playback" | "transfer">;
}

/** Plays and saves a finished advert. */
export function AdvertCard({ advert, studio: { playback, transfer } }: AdvertCardProps) {
  const { colors } = useSVTheme();
  // Both file fields are optional in the record. The empty defaults let them be passed on as
  // strings.
  const { id, title, chars, price, words, localUri = "", fileName = "" } = advert;
  // The player may hold another advert. Unless the keys match, this card shows the idle phase and
  // no error, so it doesn't display the state of someone else's playback.
  const isActive = playback.activePlaybackKey === id;
  // Undefined while this advert has no transfer. In a phase other than "saving", the button's
  // label offers to cancel.
  const running = transfer.states[id];
  const isSaving = running?.phase === "saving";

  // The same button starts and cancels. The transfer runs under the advert's id, because cancel
  // needs that key later.
  const saveOrCancel = () => {
    if (running) transfer.cancel(id);
    else void transfer.run({ key: id, localUri, fileName });
  };
  return (
    <SVSurface bordered style={styles.card}>
      <SVLiveRegion style={styles.head}>
        <View style={styles.texts}>
          <SVText type="section">{title}</SVText>
          <SVText type="label" color="success">
            الإعلان جاهز
          </SVText>
        </View>
        <SVIcon name="checkmark-circle" size={20} color={colors.success} />
      </SVLiveRegion>
      <SVText type="label" color="textMuted">
        {`${chars} حرف · ${rialsText(price, 0)}`}
      </SVText>
      {words ? (
        <SVText color="textSecondary" numberOfLines={2}>
          {words.text}
        </SVText>
      ) : null}
      <SVAudioPlayerTransport
        active={isActive}
        player={playback.player}
        phase={isActive ? playback.playbackPhase : "idle"}
        error={isActive ? playback.playbackError : ""}
        loadingProgress={playback.playbackProgress}
        onPlay={() => void playback.togglePlayback(id, localUri)}
        onSeek={(seconds) => void playback.seekTo(seconds)}
      />
      <SVAiResultActions
        saving={isSaving}
        saveLabel={running && !isSaving ? "إلغاء" : "حفظ على الهاتف"}
        onSave={saveOrCancel}
      />
    </SVSurface>
  );
}

const styles = StyleSheet.create({
  card: { padding: SV_SPACE[4], gap: SV_SPACE[3] },
  head: { ...row, gap: SV_SPACE[2] },
  texts: { flex: 1 },
});
