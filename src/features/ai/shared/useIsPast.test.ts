/*
 * Checks that a moment an hour ahead hasn't passed and one an hour ago has, whether the phone's
 * clock is right, 48 hours fast or 48 hours slow.
 */
import { renderHook } from "@testing-library/react";
import { moveClock } from "../../../lib/testing/clock";
import { correctedNow, noteServerDate } from "../../../services/serverClock";
import { useIsPast } from "./useIsPast";

const HOUR = 60 * 60 * 1000;

test.each([0, 48, -48])(
  "an order's time passes as usual on a phone whose clock is %d hours ahead",
  (hours) => {
    // Taken before the clock moves, so it keeps the true time.
    const serverDate = new Date().toUTCString();
    moveClock(hours * HOUR);
    noteServerDate(serverDate);
    const orderedAt = correctedNow().getTime();
    const isPast = (moment: number) => renderHook(() => useIsPast(moment, HOUR)).result.current;
    expect([isPast(orderedAt + HOUR), isPast(orderedAt - HOUR)]).toEqual([false, true]);
    jest.useRealTimers();
  },
);
