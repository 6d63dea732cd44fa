import { SVButton, SVText } from "../../../../ui";
import type { VideoToolId } from "../catalog/tools";
import { VideoOrderResult } from "../orders/VideoOrderResult";
import { shownVideoState, type AiVideoOrderRecord } from "../orders/videoRecords";
import { openOrderProblem, validateAiVideoSubmission } from "../request/validation";
import type { AiVideoStudio } from "../studio/useAiVideoStudio";

interface OrderActionProps {
  studio: AiVideoStudio;
  tool: VideoToolId;
  /** The followed order, if this tool made it. */
  order: AiVideoOrderRecord | null;
  title: string;
}

/** The button that places an order, and the last order below it. While that one runs, the button is hidden. */
export function OrderAction({ studio, tool, order, title }: OrderActionProps) {
  const { requestState, orders } = studio;
  const result = order ? <VideoOrderResult order={order} orders={orders} /> : null;
  const openOrder = openOrderProblem(requestState);
  if (result && openOrder) return result;
  return (
    <>
      {openOrder ? (
        <SVText color="textMuted" align="center">
          {openOrder}
        </SVText>
      ) : null}
      <SVButton
        title={title}
        icon="sparkles"
        disabled={
          studio.isPreparing || (!orders.submitting && validateAiVideoSubmission(tool, requestState) !== "")
        }
        loading={orders.submitting}
        mustHaveSeen={order && shownVideoState(order)}
        onPress={() => studio.submitOrder(tool)}
      />
      {result}
    </>
  );
}
