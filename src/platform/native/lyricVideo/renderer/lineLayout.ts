import type { Area, Place } from "./placements";
import { orderWords, type WordPart } from "./readingOrder";

/** The measures of a font, in multiples of the font size. */
export interface FontMeasure {
  widthOf(text: string, rightToLeft: boolean): number;
  space: number;
  rowHeight: number;
  /** From the top of a row down to its baseline. */
  baseline: number;
}

export interface PlacedPart extends WordPart {
  row: number;
  x: number;
  baseline: number;
  width: number;
}

export interface LineLayout {
  fontSize: number;
  rows: readonly Area[];
  parts: readonly PlacedPart[];
}

const MAX_ROWS = { left: 4, center: 3, right: 4 };
const SHRINKING = 0.94;
/** How far the backdrop extends beside the words, in multiples of the font size. */
const BESIDE_WORDS = 0.5;

/** Lays out one line of the song in as few rows as possible. If there isn't enough room, the font gets smaller. */
export function layOutLine(
  words: readonly string[],
  font: FontMeasure,
  wantedSize: number,
  place: Place,
  room: Area,
): LineLayout {
  const rowOf = orderWords(words);
  const widthOfItem = (item: WordPart | "space") =>
    item === "space" ? font.space : font.widthOf(item.text, item.rightToLeft);
  const widths = words.map((_, index) => sum(rowOf(index, index + 1).map(widthOfItem)));

  const longestRow = () => room.width / fontSize - 2 * BESIDE_WORDS;
  let fontSize = wantedSize;
  let ends = breakIntoRows(widths, font.space, longestRow());
  while (
    ends.length > MAX_ROWS[place.side] ||
    ends.length * font.rowHeight * fontSize > room.height ||
    Math.max(...widths) > longestRow()
  ) {
    fontSize *= SHRINKING;
    ends = breakIntoRows(widths, font.space, longestRow());
  }

  const rowHeight = font.rowHeight * fontSize;
  const free = room.height - ends.length * rowHeight;
  const top = room.y + { top: 0, center: free / 2, bottom: free }[place.level];
  const rows: Area[] = [];
  const parts: PlacedPart[] = [];
  ends.forEach((end, index) => {
    const items = rowOf(ends[index - 1] ?? 0, end);
    const width = sum(items.map(widthOfItem)) * fontSize;
    const beside = BESIDE_WORDS * fontSize;
    const aside = { left: beside, center: (room.width - width) / 2, right: room.width - width - beside };
    const x = room.x + aside[place.side];
    const y = top + index * rowHeight;
    rows.push({ x, y, width, height: rowHeight });

    let left = x;
    for (const item of items) {
      const itemWidth = widthOfItem(item) * fontSize;
      if (item !== "space") {
        parts.push({
          ...item,
          row: index,
          x: left,
          baseline: y + font.baseline * fontSize,
          width: itemWidth,
        });
      }
      left += itemWidth;
    }
  });
  return { fontSize, rows, parts };
}

/** Returns the index after each row's last word. The rows are about equally long, so that no word is alone in one. */
function breakIntoRows(widths: readonly number[], space: number, room: number): number[] {
  const fewest = fill(widths, space, room);
  let narrow = sum(widths) / fewest.length;
  let ends = fill(widths, space, narrow);
  while (ends.length > fewest.length && narrow < room) {
    narrow = Math.min(room, narrow * 1.04);
    ends = fill(widths, space, narrow);
  }
  return ends;
}

function fill(widths: readonly number[], space: number, room: number): number[] {
  const ends: number[] = [];
  let filled = 0;
  widths.forEach((width, index) => {
    if (filled > 0 && filled + space + width > room) {
      ends.push(index);
      filled = 0;
    }
    filled += (filled > 0 ? space : 0) + width;
  });
  return [...ends, widths.length];
}

const sum = (numbers: readonly number[]) => numbers.reduce((total, number) => total + number, 0);
