export type Network = "ym" | "you" | "sabafon" | "way" | "yemen4g";

const PREFIXES: Record<string, Network> = {
  "77": "ym",
  "78": "ym",
  "73": "you",
  "71": "sabafon",
  "70": "way",
  "10": "yemen4g",
};

export function networkOf(phone: string): Network | undefined {
  return phone.length === 9 ? PREFIXES[phone.slice(0, 2)] : undefined;
}
