import { StyleSheet, View } from "react-native";
import type { AppNavigation } from "../../frame/navigation";
import { SV_SPACE, SVButton, SVText } from "../../ui";
import { MusicStudioComposer } from "./composer/MusicStudioComposer";
import { MusicCompositionPanel } from "./composition/panel/MusicCompositionPanel";
import type { MusicCoverForm } from "./form/useAiMusicCoverForm";
import type { MusicStudioOrders } from "./orders/useMusicStudioOrders";
import { MusicPointsPanel } from "./points/MusicPointsPanel";
import type { MusicPoints } from "./points/useMusicPoints";
import { MusicStudioSourcePanel } from "./source/MusicStudioSourcePanel";
import { canConvertSource, canSeparateSource } from "./source/sourceAbilities";

interface CreateTabProps {
  isDarkMode: boolean;
  orders: MusicStudioOrders;
  navigation: AppNavigation;
  points: MusicPoints;
  /** The studio is at work. */
  busy: boolean;
  /** So is the composition's panel. */
  isComposing: boolean;
  onComposing: (isComposing: boolean) => void;
  onWalletChanged: () => void;
  onLibrary: () => void;
  onFieldFocus: () => void;
}

/** What is described in a text of its own is also ordered there. */
export const isOrderedByHand = ({ studioOperation, composition }: MusicCoverForm["values"]): boolean =>
  studioOperation === "cover" || (studioOperation === "generate" && composition.method === "manual");

/** From the source over what is to become of it to the order. */
export function CreateTab({
  isDarkMode,
  navigation,
  orders,
  points,
  busy,
  isComposing,
  onComposing,
  onWalletChanged,
  onLibrary,
  onFieldFocus,
}: CreateTabProps) {
  const { data, form, source } = orders;
  const { catalog } = data;
  const { values, actions } = form;
  const { audio } = source;
  const operation = values.studioOperation;
  const canSeparate = catalog !== null && canSeparateSource(audio, catalog.processing);
  const canWav = catalog !== null && canConvertSource(audio, catalog.processing);

  return (
    <>
      <MusicPointsPanel
        isDarkMode={isDarkMode}
        navigation={navigation}
        points={points}
        balance={points.balance}
      />
      <MusicStudioSourcePanel
        isDarkMode={isDarkMode}
        audio={audio}
        picking={source.picking}
        disabled={busy || isComposing}
        onPick={() => void source.pickAudio()}
        onClear={source.clearAudio}
        onLibrary={onLibrary}
        operation={operation}
        onOperation={actions.changeStudioOperation}
        canCompose={catalog?.composition.enabled === true}
        canSeparate={canSeparate}
        canWav={canWav}
      />
      {operation === "generate" ? (
        <MusicCompositionPanel
          isDarkMode={isDarkMode}
          navigation={navigation}
          scope={orders.accountScope}
          discoveryScope={orders.discoveryScope}
          values={values.composition}
          actions={actions}
          mode={values.mode}
          catalog={catalog}
          paymentMethod={orders.paymentMethod}
          disabled={busy || orders.quoting}
          onBusyChange={onComposing}
          onFieldFocus={onFieldFocus}
          onWalletChanged={onWalletChanged}
        />
      ) : null}
      {isOrderedByHand(values) ? (
        <MusicStudioComposer
          isDarkMode={isDarkMode}
          values={values}
          actions={actions}
          catalog={catalog}
          audio={audio}
          onFieldFocus={onFieldFocus}
        />
      ) : null}
      {data.catalogError ? (
        <View style={styles.error}>
          {data.catalogLoading ? null : (
            <SVText isDarkMode={isDarkMode} color="danger" align="center" aria-live="polite">
              {data.catalogError}
            </SVText>
          )}
          <SVButton
            isDarkMode={isDarkMode}
            title="إعادة المحاولة"
            variant="secondary"
            compact
            loading={data.catalogLoading}
            onPress={() => void data.loadCatalog()}
          />
        </View>
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({ error: { alignItems: "center", gap: SV_SPACE[2] } });
