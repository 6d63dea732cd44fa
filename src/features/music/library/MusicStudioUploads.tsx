/*
 * Draws one card for each earlier upload, with a player if the file has a link and a button that
 * hands its order back to the owner. It keeps no state: the list, the shared player and the
 * callback all come from the library.
 */
import { StyleSheet, View } from "react-native";
import { row, SV_SPACE, SVButton, SVIcon, SVSurface, SVText, useSVTheme } from "../../../ui";
import type { MusicTrackMedia } from "../playback/useAiMusicTrackMedia";
import type { MusicOrder } from "../replies/musicOrders";
import { MusicResultPlayer } from "./MusicResultPlayer";
import type { MusicUploadListItem } from "./originalMusicUploads";

interface MusicStudioUploadsProps {
  uploads: readonly MusicUploadListItem[];
  media: MusicTrackMedia;
  /**
   * Blocks just the button for reuse. Recordings can still be played.
   */
  disabled: boolean;
  onOriginal: (order: MusicOrder) => void;
}

/** Recordings that the user has uploaded before and can use again. */
export function MusicStudioUploads({ uploads, media, disabled, onOriginal }: MusicStudioUploadsProps) {
  const { colors } = useSVTheme();
  // The file's own name is preferred, then the upload name of the order, then its title. An entry
  // without a link still gets its button. The prefix marks the sound as an upload in the shared
  // player: key "k1" plays as "original:k1". An empty list draws nothing, and the library shows
  // its own notice then.
  return uploads.map(({ entry, original, key }) => (
    <SVSurface key={key} bordered style={styles.card}>
      <View style={styles.heading}>
        <SVIcon name="musical-note" size={20} color={colors.primary} />
        <SVText numberOfLines={2} style={styles.name}>
          {original?.name || entry.originalUploadName || entry.title}
        </SVText>
      </View>
      {original?.url ? (
        <MusicResultPlayer
          media={media}
          playbackKey={`original:${key}`}
          source={{
            streamUrl: original.url,
            downloadUrl: original.url,
            originalOrderId: entry.orderId,
            originalUploadId: original.id,
            playbackExpiresAt: original.playbackExpiresAt,
          }}
        />
      ) : null}
      <SVButton
        title="استخدام كمرجع"
        label="استخدام التسجيل كمرجع"
        icon="return-up-back-outline"
        variant="secondary"
        compact
        disabled={disabled}
        onPress={() => onOriginal(entry)}
      />
    </SVSurface>
  ));
}

const styles = StyleSheet.create({
  card: { gap: SV_SPACE[3], padding: SV_SPACE[3] },
  heading: { ...row, gap: SV_SPACE[2] },
  name: { flex: 1, fontWeight: "800" },
});
