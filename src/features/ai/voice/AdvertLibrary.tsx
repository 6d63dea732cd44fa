import { StyleSheet } from "react-native";
import { SV_SPACE, SVListRow, SVSurface, SVText } from "../../../ui";
import type { AiVoiceAdRecord } from "./voiceAdverts";

interface AdvertLibraryProps {
  isDarkMode: boolean;
  adverts: readonly AiVoiceAdRecord[];
  onSelect: (id: string) => void;
}

export function AdvertLibrary({ isDarkMode, adverts, onSelect }: AdvertLibraryProps) {
  return (
    <SVSurface isDarkMode={isDarkMode} bordered>
      <SVText isDarkMode={isDarkMode} type="section" style={styles.title}>
        مكتبة الإعلانات
      </SVText>
      {adverts.map(({ id, title, chars }, index) => (
        <SVListRow
          key={id}
          isDarkMode={isDarkMode}
          divider={index < adverts.length - 1}
          icon="document-outline"
          title={title}
          subtitle={`${chars} حرف`}
          onPress={() => onSelect(id)}
        />
      ))}
    </SVSurface>
  );
}

const styles = StyleSheet.create({ title: { padding: SV_SPACE[4], paddingBottom: SV_SPACE[2] } });
