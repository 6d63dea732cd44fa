import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useApp } from "../../../frame/AppContext";
import type { ScreenProps } from "../../../frame/navigation";
import { SV_SPACE, SVAiStudioHeader, SVKeyboardForm, SVNotice, SVPage } from "../../../ui";
import { SVAiWorkspaceTabs, type AiWorkspaceTab } from "../shared/controls/SVAiWorkspaceTabs";
import { useStudioBack } from "../shared/useStudioBack";
import { CreateTab } from "./CreateTab";
import { ImagePreview } from "./ImagePreview";
import { ImageStudioLibrary } from "./library/ImageStudioLibrary";
import type { AiImageResultRecord } from "./orders/imageRecords";
import { useAiImageGeneration } from "./orders/useAiImageGeneration";
import { useImageInput } from "./request/useImageInput";
import { useImageResults } from "./useImageResults";

/** Makes pictures out of words and of other pictures. */
export function AiImageStudioScreen({ navigation }: Pick<ScreenProps, "navigation">) {
  const { isDarkMode } = useApp();
  const [tab, setTab] = useState<AiWorkspaceTab>("create");
  const [preview, setPreview] = useState<AiImageResultRecord | null>(null);
  const form = useImageInput();
  const generation = useAiImageGeneration(form.input, () => setTab("library"));
  const { orders, results, notice, library } = generation;
  const { saving, save, share, reuse } = useImageResults(generation, (picture) => {
    form.setImages([picture]);
    setTab("create");
  });
  const busy = generation.busy !== "" || saving;

  useStudioBack(navigation, () => {
    if (tab === "create") return false;
    setTab("create");
    return true;
  });

  // What was entered and opened belongs to the account that is signed in.
  const [owner, setOwner] = useState(library.scope);
  if (owner !== library.scope) {
    setOwner(library.scope);
    setTab("create");
    setPreview(null);
    form.clear();
  }

  return (
    <SVPage isDarkMode={isDarkMode} safeTop={false} safeBottom>
      <SVAiStudioHeader isDarkMode={isDarkMode} title="استوديو الصور" onBack={navigation.goBack} />
      <View style={styles.tabs}>
        <SVAiWorkspaceTabs isDarkMode={isDarkMode} value={tab} onChange={setTab} count={orders.length} />
      </View>
      <SVKeyboardForm key={tab} contentContainerStyle={styles.content}>
        {(onFieldFocus) => (
          <>
            {tab === "create" ? (
              <CreateTab
                isDarkMode={isDarkMode}
                form={form}
                generation={generation}
                busy={busy}
                onFieldFocus={onFieldFocus}
              />
            ) : (
              <ImageStudioLibrary
                isDarkMode={isDarkMode}
                orders={orders}
                images={results}
                busy={busy}
                onCheck={(order) => void generation.checkLastOrder(order)}
                onRestore={() => void generation.restoreHistory()}
                onPreview={setPreview}
                onSave={save}
                onShare={share}
                onReuse={reuse}
              />
            )}
            {notice ? <SVNotice isDarkMode={isDarkMode} text={notice} /> : null}
            {library.error ? <SVNotice isDarkMode={isDarkMode} tone="danger" text={library.error} /> : null}
          </>
        )}
      </SVKeyboardForm>
      <ImagePreview
        isDarkMode={isDarkMode}
        image={preview}
        saving={saving}
        onSave={save}
        onShare={share}
        onClose={() => setPreview(null)}
      />
    </SVPage>
  );
}

const styles = StyleSheet.create({
  tabs: { paddingHorizontal: SV_SPACE.page },
  content: {
    gap: SV_SPACE[3],
    paddingHorizontal: SV_SPACE.page,
    paddingTop: SV_SPACE[3],
    paddingBottom: SV_SPACE[8],
  },
});
