/*
 * Gathers the `Service` objects of the neighbouring modules into one read-only list, so its users
 * can work through that interface without importing the services singly.
 */
import { gameTopup, marketing, store, virtualNumber } from "./digital";
import { exchange, send } from "./dollars";
import type { Service } from "./service";
import { advert, picture, song } from "./studios";
import { packageSheet, quickSale, rechargeSheet } from "./telecom";
import { transfer } from "./wallet";

export const SERVICES: readonly Service[] = [
  rechargeSheet,
  packageSheet,
  quickSale,
  gameTopup,
  store,
  marketing,
  virtualNumber,
  picture,
  song,
  advert,
  exchange,
  send,
  transfer,
];
