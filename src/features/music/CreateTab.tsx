/*
 * Lays out the tab from top to bottom: points, source, then the parts that the selected operation
 * needs. A cover shows the composer; "generate" shows the composition panel and, with the manual
 * method, the composer below it; "separation" and "wav" show the source processing. The component
 * keeps no state of its own: it reads everything from `studio` and hands the same form actions to
 * the panels, so they all work on one form.
 */
import type { AppNavigation } from "../../frame/navigation";
import { MusicStudioComposer } from "./composer/MusicStudioComposer";
import { MusicCompositionPanel } from "./composition/panel/MusicCompositionPanel";
import type { MusicCoverForm } from "./form/useAiMusicCoverForm";
import { MusicPointsPanel } from "./points/MusicPointsPanel";
import { MusicStudioSourcePanel } from "./source/MusicStudioSourcePanel";
import { canConvertSource, canSeparateSource } from "./source/sourceAbilities";
import { SourceProcessing } from "./source/SourceProcessing";
import type { MusicStudio } from "./useMusicStudio";

interface CreateTabProps {
  navigation: AppNavigation;
  studio: MusicStudio;
  onFieldFocus: () => void;
}

/** True if this tab's form and the price bar order the song. A described song is ordered in its own panel. */
export const isOrderedByHand = ({ studioOperation, composition }: MusicCoverForm["values"]): boolean =>
  studioOperation === "cover" || (studioOperation === "generate" && composition.method === "manual");

/** The source, the settings and the order of a new song. */
export function CreateTab({ navigation, studio, onFieldFocus }: CreateTabProps) {
  // The flags lock different parts. The source panel is disabled by either one, while the
  // composition panel heeds `isBusy` and `orders.quoting` but not `isComposing`, because it is the
  // panel that reports its own work through `studio.setComposing`.
  const { orders, points, processing, isBusy, isComposing } = studio;
  const { data, form, source } = orders;
  const { catalog } = data;
  const { values, actions } = form;
  const { audio } = source;
  const operation = values.studioOperation;
  // Without a catalogue the server's tools are unknown, so both abilities stay false. The results
  // go to the source panel and, for the selected tool, to `SourceProcessing` as `isPossible`.
  const canSeparate = catalog !== null && canSeparateSource(audio, catalog.processing);
  const canWav = catalog !== null && canConvertSource(audio, catalog.processing);

  return (
    <>
      <MusicPointsPanel navigation={navigation} points={points} balance={points.balance} />
      <MusicStudioSourcePanel
        audio={audio}
        picking={source.picking}
        disabled={isBusy || isComposing}
        onPick={() => void source.pickAudio()}
        onClear={source.clearAudio}
        onLibrary={studio.showLibrary}
        operation={operation}
        onOperation={actions.changeStudioOperation}
        canCompose={catalog?.composition.enabled === true}
        canSeparate={canSeparate}
        canWav={canWav}
      />
      {operation === "generate" ? (
        <MusicCompositionPanel
          navigation={navigation}
          scope={orders.accountScope}
          discoveryScope={orders.discoveryScope}
          values={values.composition}
          actions={actions}
          mode={values.mode}
          catalog={catalog}
          paymentMethod={orders.paymentMethod}
          disabled={isBusy || orders.quoting}
          onBusyChange={studio.setComposing}
          onFieldFocus={onFieldFocus}
        />
      ) : null}
      {isOrderedByHand(values) ? (
        <MusicStudioComposer
          values={values}
          actions={actions}
          catalog={catalog}
          audio={audio}
          assistant={studio.assistant}
          onFieldFocus={onFieldFocus}
        />
      ) : null}
      {operation === "separation" || operation === "wav" ? (
        <SourceProcessing
          operation={operation}
          audio={audio}
          isPossible={operation === "wav" ? canWav : canSeparate}
          processing={processing}
        />
      ) : null}
    </>
  );
}
