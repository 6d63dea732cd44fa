import { useEffect, useEffectEvent, useState } from "react";
import { Image, type ImageStyle, type StyleProp } from "react-native";
import { displayUri, releaseDisplayUri } from "../platform/files";

interface SVStoredImageProps {
  /** The address of a file of the app, or a web address. */
  uri: string;
  style?: StyleProp<ImageStyle>;
  label?: string;
  fadeDuration?: number;
  /** Called if the picture doesn't exist or can't be loaded. */
  onError?: () => void;
}

/** Shows a picture that the app keeps in its own folders. */
export function SVStoredImage({ uri, style, label, fadeDuration, onError }: SVStoredImageProps) {
  const [shown, setShown] = useState<{ of: string; as: string } | null>(null);
  const reportError = useEffectEvent(() => onError?.());

  useEffect(() => {
    if (!uri.startsWith("file:")) return undefined;
    let address = "";
    let isWanted = true;
    displayUri(uri).then(
      (as) => {
        address = as;
        if (isWanted) setShown({ of: uri, as });
        else releaseDisplayUri(as);
      },
      () => {
        if (isWanted) reportError();
      },
    );
    return () => {
      isWanted = false;
      if (address) releaseDisplayUri(address);
    };
  }, [uri]);

  const source = uri.startsWith("file:") ? (shown?.of === uri ? shown.as : undefined) : uri;
  return (
    <Image
      source={source ? { uri: source } : undefined}
      style={style}
      aria-label={label}
      fadeDuration={fadeDuration}
      onError={onError}
    />
  );
}
