/** The `maxLength` of a field. A text that is already longer isn't cut, but can only get shorter. */
export const maxLengthFor = (text: string, limit: number): number => Math.max(limit, text.length);
