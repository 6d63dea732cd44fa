/** Styles that the user selects by name. Each one fills in an English text, which the user can change. */

export const AI_MUSIC_STYLE_GROUPS = [
  { id: "yemen", title: "اليمن" },
  { id: "arabic", title: "عربي" },
  { id: "gulf", title: "الخليج" },
  { id: "egypt", title: "مصر" },
  { id: "levant", title: "الشام" },
  { id: "iraq", title: "العراق" },
  { id: "maghreb", title: "المغرب العربي" },
] as const;

/**
 * One entry of the style list. The two functions at the end of the module return these same
 * objects rather than copies, so a caller that changed a field would change the preset for every
 * other reader as well.
 */
export interface MusicStylePreset {
  /**
   * The key that `findStylePreset` looks up, so it has to be unique: with a duplicate, only the
   * first entry would be found. The group can't be derived from it, since "iraqi_modern" belongs
   * to the group "iraq".
   */
  id: string;
  /** "custom" is the user's own style, which isn't in a group of the list. */
  group: (typeof AI_MUSIC_STYLE_GROUPS)[number]["id"] | "custom";
  /**
   * The Arabic name of the style. Nothing here looks a preset up by it, so it can be reworded
   * without breaking a lookup, though the catalogue test expects the two Iraqi titles word for
   * word.
   */
  title: string;
  /**
   * The English description of the sound, as phrases separated by a comma and a space. It is empty
   * for "custom" alone. The catalogue test holds the others to 6 to 10 phrases, 17 to 32 words and
   * at least 146 characters, with only Latin letters, spaces and hyphens between the commas. For
   * example, "yemen_sanaani" has 7 phrases and 26 words; "copper-tray" counts as one, because
   * words are split at spaces.
   */
  prompt: string;
}

/**
 * The order matters in two ways. "custom" has to stay first, because the catalogue test skips the
 * first entry and expects a full text in each one after it. Within a group, the entries are listed
 * in the order they have here, so moving one also moves it in the result of
 * `getStylePresetsForGroup`. A new preset needs an unused id, one of the group ids above and a
 * text that keeps to the form described at `prompt`; a digit or a full stop in it would fail the
 * test.
 */
export const AI_MUSIC_COVER_STYLE_PRESETS: readonly MusicStylePreset[] = [
  { id: "custom", group: "custom", title: "مخصص", prompt: "" },
  {
    id: "yemen_sanaani",
    group: "yemen",
    title: "صنعاني أصيل",
    prompt:
      "Traditional Yemeni Sanaani song, ornamented qanbus and oud lead, light copper-tray percussion, flowing classical Sanaani rhythm, expressive melismatic vocal, sparse acoustic arrangement, preserve the original melody",
  },
  {
    id: "yemen_adeni",
    group: "yemen",
    title: "عدني",
    prompt:
      "Yemeni Adeni song, lyrical oud and violin lead, darbuka with soft hand drums, relaxed coastal groove, warm romantic vocal, small ensemble arrangement, clear balanced mix, preserve the identity of the source song",
  },
  {
    id: "yemen_lahji",
    group: "yemen",
    title: "لحجي",
    prompt:
      "Yemeni Lahji song, bright oud lead with violin answers, lively darbuka and hand drums, swaying dance rhythm, joyful folk vocal, group responses in the chorus, preserve the original melody and structure",
  },
  {
    id: "yemen_hadrami",
    group: "yemen",
    title: "حضرمي",
    prompt:
      "Yemeni Hadrami song, steady oud lead with soft flute phrases, interlocking hajir and marwas drums, rolling Hadrami rhythm, poetic mature vocal, call-and-response chorus, acoustic ensemble arrangement, warm open mix",
  },
  {
    id: "yemen_tihami",
    group: "yemen",
    title: "تهامي",
    prompt:
      "Yemeni Tihami coastal folk, simsimiyya lyre and reed flute lead, energetic barrel drums with handclaps, driving Red Sea dance rhythm, raw powerful vocal, festive group chorus, preserve the original melody",
  },
  {
    id: "yemen_oud_session",
    group: "yemen",
    title: "جلسة عود يمنية",
    prompt:
      "Intimate Yemeni oud session, solo oud lead with rich improvised phrases, soft frame drum, unhurried free-flowing pulse, close emotional vocal, bare acoustic arrangement, dry natural room recording",
  },
  {
    id: "yemen_modern",
    group: "yemen",
    title: "يمني عصري",
    prompt:
      "Modern Yemeni pop, oud riffs over warm synthesizers and bass, electronic drums with Yemeni hand percussion, steady danceable groove, confident polished vocal, wide modern mix, preserve the melody of the source song",
  },
  {
    id: "yemen_wedding",
    group: "yemen",
    title: "فرح يمني",
    prompt:
      "Festive Yemeni wedding song, bright oud and mizmar lead, loud tasa and marfa drums with handclaps, fast celebratory dance rhythm, cheerful strong vocal, joyful ululations and group chorus, energetic live mix",
  },
  {
    id: "arabic_tarab",
    group: "arabic",
    title: "طرب عربي",
    prompt:
      "Classical Arabic tarab, oud and qanun lead with lush strings, riq and darbuka, slow stately rhythm, deeply expressive ornamented vocal, long orchestral interludes, warm vintage sound, preserve the original melody and structure",
  },
  {
    id: "arabic_pop",
    group: "arabic",
    title: "بوب عربي",
    prompt:
      "Contemporary Arabic pop, catchy synthesizer and oriental string hooks, punchy drums with darbuka accents, upbeat danceable groove, bright expressive vocal, strong memorable chorus, polished radio-ready mix",
  },
  {
    id: "arabic_acoustic",
    group: "arabic",
    title: "أكوستيك عربي",
    prompt:
      "Acoustic Arabic ballad, fingerpicked guitar and gentle oud lead, soft cajon and shakers, relaxed intimate rhythm, tender close vocal, minimal arrangement with light strings, natural uncluttered mix",
  },
  {
    id: "arabic_cinematic",
    group: "arabic",
    title: "سينمائي عربي",
    prompt:
      "Cinematic Arabic orchestral song, sweeping strings with ney and oud solos, deep frame drums and epic percussion, slow building rhythm, dramatic soaring vocal, grand arrangement with choir, spacious film-score production",
  },
  {
    id: "gulf_modern",
    group: "gulf",
    title: "خليجي عصري",
    prompt:
      "Modern Gulf pop, oud and string lines over warm synthesizers, Khaleeji drums with tight handclaps, syncopated dance groove, smooth emotional vocal, layered backing chorus, glossy contemporary mix",
  },
  {
    id: "gulf_oud",
    group: "gulf",
    title: "جلسة خليجية",
    prompt:
      "Traditional Gulf oud session, resonant oud lead with violin answers, mirwas drums and handclaps, swaying Khaleeji rhythm, heartfelt mature vocal, small seated ensemble with group responses, warm live-room sound",
  },
  {
    id: "egypt_tarab",
    group: "egypt",
    title: "طرب مصري",
    prompt:
      "Classic Egyptian tarab, qanun and oud lead with full string orchestra, riq and darbuka, stately maqsum rhythm, powerful richly ornamented vocal, dramatic instrumental interludes, golden-age concert sound",
  },
  {
    id: "egypt_pop",
    group: "egypt",
    title: "بوب مصري",
    prompt:
      "Modern Egyptian pop, accordion and synthesizer hooks, crisp darbuka with electronic drums, playful maqsum dance groove, lively charismatic vocal, catchy singalong chorus, bright punchy mix",
  },
  {
    id: "levant_tarab",
    group: "levant",
    title: "شامي طربي",
    prompt:
      "Levantine tarab, oud and buzuq lead with soft strings, riq and darbuka, graceful moderate rhythm, noble emotional vocal with mawwal phrases, acoustic ensemble arrangement, warm clear mix",
  },
  {
    id: "levant_dabke",
    group: "levant",
    title: "دبكة عصرية",
    prompt:
      "Modern Levantine dabke, mijwiz and keyboard lead, heavy tabl and darbuka, fast stomping dance rhythm, bold commanding vocal, group shouts and festive chorus, loud energetic club-ready mix",
  },
  {
    id: "iraqi_modern",
    group: "iraq",
    title: "عراقي عصري",
    prompt:
      "Modern Iraqi pop, oud and keyboard strings lead, khashaba drums with electronic beats, rolling Iraqi dance groove, passionate melancholic vocal, layered chorus arrangement, polished powerful mix",
  },
  {
    id: "iraqi_tarab",
    group: "iraq",
    title: "عراقي طربي",
    prompt:
      "Traditional Iraqi tarab, santur and joza lead with oud, riq and dumbak, slow Iraqi maqam rhythm, sorrowful deeply ornamented vocal, classical chamber arrangement, intimate warm recording",
  },
  {
    id: "maghreb_rai",
    group: "maghreb",
    title: "راي عصري",
    prompt:
      "Modern Maghrebi rai, accordion and synthesizer lead, darbuka with electronic drums, hypnotic North African dance groove, raw passionate vocal, call-and-response chorus, warm bass-heavy mix",
  },
  {
    id: "maghreb_andalusian",
    group: "maghreb",
    title: "أندلسي",
    prompt:
      "Maghrebi Andalusian song, oud and kwitra lead with rebab and violins, tar and darbuka, elegant nuba rhythm, refined lyrical vocal with choral responses, classical ensemble arrangement, airy natural recording",
  },
];

/**
 * Builds a new array on each call, in the order of the list above. Any string is accepted: a group
 * that doesn't exist gives an empty array, not an error.
 */
export function getStylePresetsForGroup(groupId: string): MusicStylePreset[] {
  // The check of the id matters for the group "custom" only. Without it, asking for that group
  // would return the user's own style, which has no text to fill in; with it, the result is empty.
  return AI_MUSIC_COVER_STYLE_PRESETS.filter(({ id, group }) => group === groupId && id !== "custom");
}

/**
 * Finds a preset by its exact id, including "custom", which the function above leaves out. A
 * caller therefore has to expect two special results: null for an unknown id, and a preset whose
 * `prompt` is empty for the user's own style.
 */
export function findStylePreset(presetId: string): MusicStylePreset | null {
  // `find` gives undefined if nothing matches; this turns it into the null that the return type
  // promises.
  return AI_MUSIC_COVER_STYLE_PRESETS.find(({ id }) => id === presetId) ?? null;
}
