/*
 * Shows a notification's picture in a fixed frame while a local copy is being prepared in the
 * background. The image starts from the remote address and switches to the local one when it is
 * ready. If preparing fails, the remote address simply stays in use.
 */
import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";
import { prepareRemoteMedia } from "../../../files/remoteMedia";
import { acceptsAddress } from "../../../platform/buildSettings";
import { SV_RADIUS, SVStoredImage, useSVTheme } from "../../../ui";

interface NotificationMediaImageProps {
  imageUrl?: string;
  /** Names the picture in the media cache. */
  mediaKey?: string;
  /** Names it if there is no key. */
  notificationId?: string;
}

/** A notification's picture: at once from its address, then from the copy on the phone. */
export function NotificationMediaImage(props: NotificationMediaImageProps) {
  const { line, surfaceInteractive } = useSVTheme().colors;
  const { imageUrl = "", mediaKey = "", notificationId = "" } = props;
  const url = imageUrl.trim();
  // The copy is stored with the address it belongs to, so one made for an earlier picture can be
  // recognised and passed over.
  const [copy, setCopy] = useState({ of: "", uri: "" });

  useEffect(() => {
    if (!url) return undefined;
    let isWanted = true;
    // The first non-empty value names the version: the media key, then the notification's
    // identity, then the address itself.
    const version = mediaKey || notificationId || url;
    const item = { id: version, key: mediaKey, url, type: "image" };
    prepareRemoteMedia([item], { scope: "notifications", version }).then(
      ([prepared]) => {
        // The result is dropped if the props changed or the component was unmounted in the
        // meantime, or if the list came back empty.
        if (isWanted && prepared) setCopy({ of: url, uri: prepared.uri });
      },
      () => undefined,
    );
    return () => {
      isWanted = false;
    };
  }, [url, mediaKey, notificationId]);

  // Has to stay below the hooks, which must run in the same order on every render.
  if (!acceptsAddress(url)) return null;
  // When the address changes from A to B, the state still holds A's copy. It doesn't match B, so
  // B's address is shown until its own copy arrives.
  return (
    <View style={[styles.frame, { borderColor: line, backgroundColor: surfaceInteractive }]}>
      <SVStoredImage uri={copy.of === url ? copy.uri : url} style={styles.picture} />
    </View>
  );
}

/**
 * The fixed ratio reserves the height before the picture loads, so the list doesn't jump: a width
 * of 320 gives a height of 180.
 */
const styles = StyleSheet.create({
  frame: {
    width: "100%",
    aspectRatio: 16 / 9,
    overflow: "hidden",
    borderWidth: 1,
    borderRadius: SV_RADIUS.sm,
  },
  picture: { width: "100%", height: "100%" },
});
