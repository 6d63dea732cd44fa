/*
 * Lays out the video studio around one value, activeTab, which comes with the rest of the state
 * from useAiVideoStudio: "hub" offers the tools, "library" lists the orders, and any other value
 * is the tool in use. The workspace tabs, the select, the buttons and the back handler all change
 * it through setActiveTab, and the page is drawn again from it. The toast, the template sheet, the
 * preview and the price dialog stand outside the scrolling form, so they are rendered whichever
 * tab is active.
 */
import { useRef } from "react";
import { StyleSheet, View, type ScrollView } from "react-native";
import type { ScreenProps } from "../../../frame/navigation";
import { row, SV_SPACE, SVAiStudioHeader, SVButton, SVKeyboardForm, SVPage, SVText } from "../../../ui";
import { SVAiWorkspaceTabs } from "../shared/controls/SVAiWorkspaceTabs";
import { SVCompactSelect } from "../shared/controls/SVCompactSelect";
import { libraryStatus } from "../shared/library/serverLists";
import { useStudioBack } from "../shared/useStudioBack";
import { AiVideoIcon } from "./AiVideoIcon";
import { VIDEO_TOOL_CARDS } from "./catalog/tools";
import { AiVideoLibrary } from "./orders/AiVideoLibrary";
import { MediaQuoteConsent } from "./orders/MediaQuoteConsent";
import { ActiveToolHeader } from "./panels/ActiveToolHeader";
import { VideoStudioPanels } from "./panels/VideoStudioPanels";
import { StudioToast } from "./studio/StudioToast";
import { useAiVideoStudio, type AiVideoStudio, type StudioTab } from "./studio/useAiVideoStudio";
import { PreviewModal } from "./templates/PreviewModal";
import { TemplateSheet } from "./templates/TemplateSheet";

export function AiVideoScreen({ navigation }: ScreenProps) {
  const studio = useAiVideoStudio();
  const { activeTab, setActiveTab, orders } = studio;
  // Null while no scroll view is attached, hence the optional call when an opened order brings the
  // page back to its top.
  const scrollRef = useRef<ScrollView>(null);

  // True means that the step back was used up here, false that nothing was open inside. From a
  // tool or the library, back therefore leads to the hub first, and only from there out of the
  // studio.
  useStudioBack(navigation, () => {
    if (activeTab === "hub") return false;
    setActiveTab("hub");
    return true;
  });

  // The workspace tabs know just two values, so the hub and every tool count as "create", and
  // pressing "create" leads to the hub, not to the tool last used. The form has the tab as its
  // key: React mounts a new form when the tab changes and drops what the old one kept inside,
  // while studio lives above it and survives.
  return (
    <SVPage safeTop={false} safeBottom>
      <SVAiStudioHeader
        title="استوديو الفيديو"
        onBack={navigation.goBack}
        right={<AiVideoIcon size={28} />}
      />
      <View style={styles.tabs}>
        <SVAiWorkspaceTabs
          value={activeTab === "library" ? "library" : "create"}
          onChange={(tab) => setActiveTab(tab === "library" ? "library" : "hub")}
          count={orders.library.items.length}
        />
      </View>
      <SVKeyboardForm key={activeTab} scrollRef={scrollRef} contentContainerStyle={styles.content}>
        {(onFieldFocus) => (
          <>
            {activeTab === "hub" ? <VideoToolsHub studio={studio} /> : null}
            {activeTab !== "hub" && activeTab !== "library" ? (
              <ActiveToolHeader tool={activeTab} onBack={() => setActiveTab("hub")} />
            ) : null}
            <VideoStudioPanels studio={studio} onFieldFocus={onFieldFocus} />
            {activeTab === "library" ? (
              // The opened order is shown above the list.
              <Library studio={studio} onOpened={() => scrollRef.current?.scrollTo({ y: 0 })} />
            ) : null}
            {activeTab === "hub" ? null : (
              <SVButton title="أداة أخرى" variant="ghost" compact onPress={() => setActiveTab("hub")} />
            )}
          </>
        )}
      </SVKeyboardForm>
      <StudioToast studio={studio} />
      <TemplateSheet studio={studio} />
      <PreviewModal studio={studio} />
      <MediaQuoteConsent quote={orders.quoteConsent} onDecision={orders.decideQuote} />
    </SVPage>
  );
}

/**
 * The value is fixed to "hub", which is the id of no card, so no tool counts as chosen yet.
 * Choosing one changes the tab, and that takes this view off the page.
 */
function VideoToolsHub({ studio: { setActiveTab } }: { studio: AiVideoStudio }) {
  return (
    <>
      <SVText type="title" role="heading">
        قصتك تتحرك
      </SVText>
      <SVCompactSelect
        label="الأداة"
        value="hub"
        items={VIDEO_TOOL_CARDS}
        getValue={({ id }): StudioTab => id}
        onChange={setActiveTab}
      />
    </>
  );
}

interface LibraryProps {
  studio: AiVideoStudio;
  /**
   * Called after an order has been selected; the screen answers by scrolling up.
   */
  onOpened: () => void;
}

/**
 * Offers two ways to reload: the button restores the history, while the list's status carries a
 * callback that brings the orders up to date.
 */
function Library({ studio: { orders }, onOpened }: LibraryProps) {
  return (
    <>
      <View style={styles.restore}>
        <SVButton
          title="استعادة السجل"
          icon="sync"
          variant="ghost"
          compact
          loading={orders.checking}
          onPress={() => void orders.restoreHistory()}
        />
      </View>
      <AiVideoLibrary
        items={orders.library.items}
        underWay={orders.underWay}
        status={libraryStatus(orders.library, orders.listing, () => orders.bringUpToDate(true))}
        onSelect={(order) => {
          orders.selectOrder(order);
          onOpened();
        }}
      />
    </>
  );
}

const styles = StyleSheet.create({
  tabs: { paddingHorizontal: SV_SPACE.page },
  content: {
    gap: SV_SPACE[4],
    paddingHorizontal: SV_SPACE.page,
    paddingTop: SV_SPACE[3],
    paddingBottom: SV_SPACE[10],
  },
  restore: row,
});
