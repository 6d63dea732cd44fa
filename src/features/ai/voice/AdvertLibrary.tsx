/*
 * Lists the given adverts, as many rows as useFirstRows hands out, with a footer that asks for
 * more. A pressed row reports its id, and the parent decides what to open.
 */
import { StyleSheet } from "react-native";
import { SV_SPACE, SVListRow, SVLoadMoreFooter, SVSurface, SVText } from "../../../ui";
import { useFirstRows } from "../shared/useFirstRows";
import type { AiVoiceAdRecord } from "./advertOrder";

interface AdvertLibraryProps {
  /**
   * Rows keep this order. The footer promises older adverts, so the newest must come first.
   */
  adverts: readonly AiVoiceAdRecord[];
  onSelect: (id: string) => void;
}

export function AdvertLibrary({ adverts, onSelect }: AdvertLibraryProps) {
  // The divider depends on the shown rows, so the last visible row has none even if more can
  // follow.
  const { shownRows, hasMore, showMore } = useFirstRows(adverts);
  return (
    <>
      <SVSurface bordered>
        <SVText type="section" style={styles.title}>
          مكتبة الإعلانات
        </SVText>
        {shownRows.map(({ id, title, chars, words }, index) => (
          <SVListRow
            key={id}
            divider={index < shownRows.length - 1}
            icon="document-outline"
            title={title}
            subtitle={`${chars} حرف`}
            value={words?.text}
            onPress={() => onSelect(id)}
          />
        ))}
      </SVSurface>
      <SVLoadMoreFooter hasMore={hasMore} label="إعلانات أقدم" onPress={showMore} />
    </>
  );
}

const styles = StyleSheet.create({ title: { padding: SV_SPACE[4], paddingBottom: SV_SPACE[2] } });
