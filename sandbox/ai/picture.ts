/*
 * Computes a square landscape pixel by pixel and wraps it as a PNG by hand, leaving only
 * compression and checksums to zlib. Nothing random goes in, so a seed gives the same picture at
 * each request and none has to be stored.
 */
import { crc32, deflateSync } from "node:zlib";

type Color = [red: number, green: number, blue: number];

const SIDE = 512;
const SIGNATURE = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]);

/** A PNG of hills under a sun. Every number gives another landscape. */
export function drawPicture(seed: number): Buffer {
  const hue = 200 + ((seed * 47) % 140);
  const sky = [toColor(hue, 0.75, 0.3), toColor(hue + 40, 0.8, 0.72)] as const;
  const hills = [toColor(hue + 170, 0.35, 0.42), toColor(hue + 190, 0.4, 0.28)] as const;
  const sun = { x: SIDE * (0.25 + ((seed * 13) % 50) / 100), y: SIDE * 0.36, radius: SIDE * 0.11 };
  // y grows downwards, so a larger result is a lower hill. Hill 0 swings around 317 by up to 36
  // pixels, hill 1 around 399.
  const hillTop = (x: number, hill: number) =>
    SIDE * (0.62 + hill * 0.16 + 0.07 * Math.sin((x / SIDE) * (5 - hill * 2) + seed + hill * 2));

  // Each row starts with its PNG filter type. That byte stays 0, for no filter, which is why
  // pixels are written from offset 1.
  const rows = Buffer.alloc(SIDE * (1 + SIDE * 3));
  for (let y = 0; y < SIDE; y += 1) {
    for (let x = 0; x < SIDE; x += 1) {
      const isSun = Math.hypot(x - sun.x, y - sun.y) < sun.radius;
      const air = isSun ? toColor(45, 1, 0.85) : mix(sky[0], sky[1], y / SIDE);
      // The nearer, lower hill is tested first, as it covers the other.
      const color = y > hillTop(x, 1) ? hills[1] : y > hillTop(x, 0) ? hills[0] : air;
      rows.set(color, y * (1 + SIDE * 3) + 1 + x * 3);
    }
  }

  const header = Buffer.alloc(13);
  header.writeUInt32BE(SIDE, 0);
  header.writeUInt32BE(SIDE, 4);
  header.set([8, 2], 8); // eight bits for each of red, green and blue
  return Buffer.concat([
    SIGNATURE,
    chunk("IHDR", header),
    chunk("IDAT", deflateSync(rows)),
    chunk("IEND", Buffer.alloc(0)),
  ]);
}

export const PICTURE_SIZE = { width: SIDE, height: SIDE };

function chunk(type: string, data: Buffer): Buffer {
  const content = Buffer.concat([Buffer.from(type), data]);
  const framed = Buffer.alloc(content.length + 8);
  framed.writeUInt32BE(data.length, 0);
  framed.set(content, 4);
  // The checksum covers the type and the data but not the length.
  framed.writeUInt32BE(crc32(content), content.length + 4);
  return framed;
}

const mix = (from: Color, to: Color, share: number): Color =>
  from.map((part, index) => part + ((to[index] ?? 0) - part) * share) as Color;

/** The hue in degrees, saturation and lightness from 0 to 1. */
function toColor(hue: number, saturation: number, lightness: number): Color {
  // For hue 0, saturation 1 and lightness 0.5, offset 0 gives 255 and offsets 8 and 4 give 0: pure
  // red.
  const part = (offset: number) => {
    const position = (offset + hue / 30) % 12;
    const strength = saturation * Math.min(lightness, 1 - lightness);
    return 255 * (lightness - strength * Math.max(-1, Math.min(position - 3, 9 - position, 1)));
  };
  return [part(0), part(8), part(4)];
}
