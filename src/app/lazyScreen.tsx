import { useLayoutEffect, useState, type ComponentType, type ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { sleep } from "../lib/sleep";
import { SVButton, SVEmptyState, SVSpinner, useSVTheme } from "../ui";

const RETRY_DELAYS_MS = [500, 1000, 2000, 4000];
const PAUSE_BETWEEN_SCREENS_MS = 400;

const loads: (() => Promise<unknown>)[] = [];

/**
 * A screen whose code is loaded when it is first opened, so that the first screen doesn't wait for it. Once loaded it
 * is drawn directly: React's own `lazy` delays whatever replaces a spinner by 300 ms.
 */
export function lazyScreen<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
  /** Shown in place of the screen while its code is missing, with a spinner or an error as `children`. */
  Place: ComponentType<Props & { children: ReactNode }> = ScreenPlace,
): (props: Props) => ReactNode {
  let loaded: ComponentType<Props> | null = null;
  const loadOnce = async () => (loaded ??= await load());
  loads.push(loadOnce);

  return function LazyScreen(props: Props) {
    const [Screen, setScreen] = useState(() => loaded);
    const [hasFailed, setHasFailed] = useState(false);
    const isMissing = !Screen && !hasFailed;

    // A layout effect runs before anything is painted. On the phone, the code is already there.
    useLayoutEffect(() => {
      if (!isMissing) return undefined;
      let isWanted = true;
      loadPatiently(loadOnce).then(
        (component) => isWanted && setScreen(() => component),
        () => isWanted && setHasFailed(true),
      );
      return () => {
        isWanted = false;
      };
    }, [isMissing]);

    if (Screen) return <Screen {...props} />;
    return (
      <Place {...props}>
        <MissingCode hasFailed={hasFailed} onRetry={() => setHasFailed(false)} />
      </Place>
    );
  };
}

/** Tries again if loading fails: in a browser, the code is loaded over the network. */
async function loadPatiently<T>(load: () => Promise<T>): Promise<T> {
  for (const delay of RETRY_DELAYS_MS) {
    try {
      return await load();
    } catch {
      await sleep(delay);
    }
  }
  return load();
}

/** Loads the screens that haven't been opened yet, with pauses, so that they open at once and also offline. */
export async function loadRemainingScreens(): Promise<void> {
  for (const load of loads) {
    await sleep(PAUSE_BETWEEN_SCREENS_MS);
    await load().catch(() => undefined);
  }
}

function ScreenPlace({ children }: { children: ReactNode }) {
  return <View style={styles.place}>{children}</View>;
}

function MissingCode({ hasFailed, onRetry }: { hasFailed: boolean; onRetry: () => void }) {
  const { colors } = useSVTheme();
  if (!hasFailed) return <SVSpinner label="جاري التحميل" color={colors.primary} />;
  return (
    <SVEmptyState
      icon="cloud-offline-outline"
      title="تعذر فتح هذه الشاشة"
      description="تحقق من الاتصال ثم أعد المحاولة."
    >
      <SVButton icon="refresh-outline" title="إعادة المحاولة" onPress={onRetry} />
    </SVEmptyState>
  );
}

const styles = StyleSheet.create({ place: { flex: 1, justifyContent: "center" } });
