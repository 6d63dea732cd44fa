/*
 * Renders an order that was created but got no reply. Whether its key is among underWay decides
 * between the sending text and the button that checks its state.
 */
import { render, screen } from "@testing-library/react";
import type { VideoOrders } from "./useAiVideoActiveOrder";
import { VideoOrderResult } from "./VideoOrderResult";

test.each([
  ["is being sent", "lost", "جارٍ الإرسال"],
  ["can be checked while another one is being sent", "next", "فحص الحالة"],
])("an order without a reply %s", (_, sentKey, shown) => {
  const order = { id: "video_1", idempotencyKey: "lost", state: "created" };
  const orders = { underWay: [sentKey] } as unknown as VideoOrders;
  render(<VideoOrderResult order={order} orders={orders} />);
  expect(screen.getByText(shown)).toBeTruthy();
});
