/*
 * Moves a mocked phone clock around a fixed server time and checks the corrected time; the table's
 * numbers are hours from that reply.
 */
import { correctedNow, noteServerDate } from "./serverClock";

const HOUR = 60 * 60 * 1000;
const REPLY = Date.parse("2027-01-10T10:00:00Z");

// In the third row the phone has advanced 47 h 55 min, which is more than 48 h less 10 min, so its
// clock counts as corrected.
test.each<[string, phoneAtReply: number, phoneNow: number, corrected: number]>([
  ["is two days behind", -48, -47, 1],
  ["was two days behind, and has just been corrected", -48, 0, 0],
  ["was two days behind, and is five minutes behind since it was set by hand", -48, -1 / 12, -1 / 12],
  ["is two days ahead", 48, 49, 1],
  ["was two days ahead, and has just been corrected", 48, 0, 0],
  ["is right", 0, 72, 72],
])("the current time of a phone whose clock %s", (_clock, phoneAtReply, phoneNow, corrected) => {
  const clock = jest.spyOn(Date, "now").mockReturnValue(REPLY + phoneAtReply * HOUR);
  noteServerDate(new Date(REPLY).toUTCString());
  // A reply without a date must leave the noted times alone.
  noteServerDate(null);
  clock.mockReturnValue(REPLY + phoneNow * HOUR);
  expect((correctedNow().getTime() - REPLY) / HOUR).toBeCloseTo(corrected);
  clock.mockRestore();
});
