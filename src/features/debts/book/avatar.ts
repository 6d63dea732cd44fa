const PALETTE = ["#2563EB", "#059669", "#DC2626", "#7C3AED", "#EA580C", "#0891B2"] as const;

/** The first letters of the first two words, behind their "ال". */
export function getInitials(name: string): string {
  const words = name.trim().split(/\s+/).filter(Boolean).slice(0, 2);
  return (
    words
      .map((word) => [...word.replace(/^ال(?=.)/, "")][0])
      .join("")
      .toUpperCase() || "؟"
  );
}

/** The same name always has the same colour. */
export function getAvatarColor(name = ""): string {
  let sum = 0;
  for (let index = 0; index < name.length; index += 1) sum += name.charCodeAt(index);
  return PALETTE[sum % PALETTE.length] ?? PALETTE[0];
}
