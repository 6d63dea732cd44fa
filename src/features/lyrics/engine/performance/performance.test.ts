/*
 * Tests the rendering of performance plans at three levels that call each other: the contextual
 * renderer cleans directions and calls the V9 renderer, which merges headings, plan and
 * repetitions and then calls the plain renderer. Most expectations compare the complete labelled
 * text, so the order of labels and the blank lines matter too. The Arabic words are short sample
 * lines, and line ids are their positions counted from 0.
 */
import type { LyricSection } from "../result/assistantResult";
import { renderContextualPerformance } from "./renderContextualPerformance";
import { renderPerformance } from "./renderPerformance";
import { type PlacementOptions, renderPerformanceV9 } from "./renderPerformanceV9";

const voices = (lead: string, backing = "none", more = {}) => ({ lead, backing, ...more });
const section = (
  lineId: number,
  tag: string,
  role: LyricSection["role"] = "lead",
  direction: unknown = "",
) => ({ lineId, tag, role, direction });
const text = (...lines: string[]) => lines.join("\n");

describe("a finished plan", () => {
  it("is written as labels with numbered verses, and with echoes after their lines", () => {
    const sections = [
      section(1, "Verse", "lead", "soft "),
      section(0, "Verse", "lead", "ناعم"),
      section(0, "Lead", "backing"),
      section(0, "Intro", "instrumental"),
      section(2, "End", "instrumental"),
      section(2, "Verse"),
      null,
    ];
    // Only the first echo survives: the second follows the same line, and the third has a start
    // without an end.
    const responses = [
      { afterLineId: 1, sourceLineId: 0, startToken: 1, endToken: 3 },
      { afterLineId: 1, sourceLineId: 0 },
      { afterLineId: 0, sourceLineId: 0, startToken: 0 },
    ];
    // The replacement has two words but fills one position, so positions 1 and 2 together give "يا
    // ليل طال".
    const corrections = [{ lineId: 0, tokenIndex: 1, replacement: "يا ليل" }];
    const plan = { sections, responses };
    const body = text("قال يا ليل طال", "[Chorus]");
    expect(
      renderPerformance(body, plan, voices("male", "women"), 5000, "قال ياليل طال\r\n[Chorus]", corrections)
        .lyrics,
    ).toBe(
      text(
        "[Verse 1 - Male Lead]",
        "[Female Chorus]",
        "قال يا ليل طال",
        "[Verse 2 - Male Lead - soft]",
        "[Female Chorus - Unified Response - Unison]",
        "يا ليل طال",
        "[End]",
      ),
    );
  });

  it("names the singer in a duet, and drops an echo of a much earlier line", () => {
    // The ids run from 0 to 9, so the two echoes below reach back nine lines and eight lines;
    // eight is the farthest allowed.
    const body = Array.from({ length: 10 }, (_, lineId) => `سطر${lineId}`).join("\n");
    const plan = {
      sections: [{ ...section(0, "Lead"), performer: "female" }, section(9, "Lead")],
      responses: [
        { afterLineId: 9, sourceLineId: 0 },
        { afterLineId: 8, sourceLineId: 0 },
      ],
    };
    const { lyrics, arrangement } = renderPerformance(body, plan, voices("duet", "men"));
    expect(lyrics.split("\n").filter((line) => line.startsWith("["))).toEqual([
      "[Female Lead]",
      "[Male Chorus - Unified Response - Unison]",
      "[Male and Female Duet]",
    ]);
    expect(arrangement.responses).toMatchObject([{ afterLineId: 8 }]);
    expect(renderPerformance(body, plan, voices("male")).lyrics).toContain("[Male Lead]\nسطر0");
  });

  it("is left out if the lyrics would be too long, and the typed labels stay", () => {
    const body = text("[Chorus]", "قال");
    const labelled = text("[Lead Vocal]", "قال");
    const render = (limit: number) =>
      renderPerformance(body, { sections: [section(0, "Lead")] }, voices("auto"), limit);
    // The limit is inclusive: the labelled text fits at exactly its own length. With one character
    // less, the input comes back unchanged with an empty plan.
    expect(render(labelled.length)).toMatchObject({ lyrics: labelled, structureOmitted: false });
    expect(render(labelled.length - 1)).toEqual({
      lyrics: body,
      arrangement: { sections: [], responses: [] },
      structureOmitted: true,
    });
  });

  it("cannot be written for unknown voices", () => {
    // These are a missing performance, an unknown backing ("auto" is valid only as a lead) and an
    // unknown lead.
    for (const performance of [null, voices("auto", "auto"), voices("choir")]) {
      expect(() => renderPerformanceV9("قال", {}, performance)).toThrow("MUSIC_ASSIST_PERFORMANCE_INVALID");
    }
  });
});

describe("a plan, typed headings and repeated lines", () => {
  // Each case has a name, the lyrics, the plan, the voices, the options and the expected text.
  // Headings move to the next sung line. In the first case none follows the outro, so it becomes
  // "[End]" after the last line, and the blank line is where the heading stood. In the third, the
  // typed verse and the plan's bridge both move to "قال", where the typed one wins, and three
  // blank lines shrink to one.
  const cases: [string, string, object, object, PlacementOptions, string][] = [
    [
      "a closing heading",
      text("قال", "[Outro]"),
      {},
      voices("auto"),
      {},
      text("[Lead Vocal]", "قال", "", "[End]"),
    ],
    [
      "an instrumental heading",
      text("[Instrumental]", "قال"),
      {},
      voices("auto"),
      {},
      text("[Interlude - Instrumental]", "[Lead Vocal]", "قال"),
    ],
    [
      "a typed verse stays before the plan's, its number is counted",
      text("[Verse 2 - soft]", "", "قال", "", "", "", "نعم"),
      { sections: [section(0, "Bridge")] },
      voices("auto"),
      {},
      text("[Verse 1 - Lead Vocal - soft]", "قال", "", "نعم"),
    ],
    [
      "a preferred plan wins over typed headings, and the lead only returns if the plan says so",
      text("[Intro]", "[Verse 2 - soft]", "قال", "نعم", "طال"),
      {
        sections: [
          section(0, "Interlude", "instrumental"),
          section(0, "Bridge"),
          section(3, "Lead", "backing"),
        ],
      },
      voices("auto", "men"),
      { preferPlan: true, inferLeadReturn: false },
      text("[Interlude]", "[Bridge - Lead Vocal]", "قال", "[Male Chorus]", "نعم", "طال"),
    ],
    [
      "a typed backing group in a song without one",
      text("[Chorus - Male Chorus]", "قال"),
      {},
      voices("female"),
      {},
      text("[Female Lead]", "قال"),
    ],
    [
      "a typed backing group overrides the plan's voices, but not its instruments",
      text("[Male Chorus]", "قال", "نعم", "نعم"),
      { sections: [section(2, "Bridge"), section(2, "Interlude", "instrumental")] },
      voices("auto", "men"),
      {},
      text("[Male Chorus]", "قال", "[Interlude]", "نعم", "نعم"),
    ],
    [
      "the lead and the backing group take turns with repeated lines",
      text("قال", "قالَ", "", "قال", "نعم"),
      {},
      voices("auto", "men"),
      {},
      text(
        "[Lead Vocal]",
        "قال",
        "[Male Chorus - Unified Response - Unison]",
        "قالَ",
        "",
        "[Lead Vocal]",
        "قال",
        "نعم",
      ),
    ],
    [
      "an echo of the next line is dropped",
      text("قال", "قال"),
      { responses: [{ afterLineId: 0, sourceLineId: 0 }] },
      voices("auto", "men"),
      { inferRepeatedRoles: false },
      text("[Lead Vocal]", "قال", "قال"),
    ],
    [
      "the lead returns after a backing group, and after an echo",
      text("قال", "نعم", "طال", "ليلي"),
      { sections: [section(1, "Verse", "backing")], responses: [{ afterLineId: 2, sourceLineId: 2 }] },
      voices("auto", "mixed"),
      {},
      text(
        "[Lead Vocal]",
        "قال",
        "[Mixed Chorus - Men and Women Together]",
        "نعم",
        "[Lead Vocal]",
        "طال",
        "[Mixed Chorus - Men and Women Together - Unified Response - Unison]",
        "طال",
        "[Lead Vocal]",
        "ليلي",
      ),
    ],
  ];
  // In the case of the turns, vowel marks and blank lines don't interrupt a run, so the three
  // forms of "قال" go to lead, chorus and lead. In the last case, the "Verse" of the backing group
  // gets no verse label, because placement changes its tag to "Lead".
  it.each(cases)("%s", (_, lyrics, plan, performance, options, labelled) => {
    // The lyrics also serve as the original text, so echoes are taken from the same lines.
    expect(renderPerformanceV9(lyrics, plan, performance, 5000, lyrics, [], options).lyrics).toBe(labelled);
  });
});

// A direction is kept or emptied as a whole. Negated parts are taken out before the check, so "no
// female or robotic" doesn't clash with a male lead, but "female voice" does. Shouting clashes
// with a powerful strength, and rushing with a given pace other than "brisk".
it.each([
  ["without female voices", {}, "without female voices"],
  ["soft, no female or robotic voices, male", {}, "soft, no female or robotic voices, male"],
  ["female voice", {}, ""],
  ["no shouting", { strength: "powerful" }, "no shouting"],
  ["shouting", { strength: "powerful" }, ""],
  ["rushed", { vocalPace: "calm" }, ""],
  ["rushed", { vocalPace: "brisk" }, "rushed"],
])("the direction %p for a man who sings %p is kept as %p", (direction, manner, kept) => {
  const plan = { sections: [section(0, "Lead", "lead", direction)] };
  const options = { retainDirections: true };
  const rendered = renderContextualPerformance(
    "قال",
    plan,
    voices("male", "none", manner),
    5000,
    "قال",
    [],
    options,
  );
  expect(rendered.arrangement.sections).toMatchObject([{ direction: kept }]);
});

it("voices are removed from directions that aren't retained", () => {
  // Removing the voice words leaves " - soft , " once the spaces are collapsed. The separators at
  // both ends must go as well, since a direction that doesn't start with a letter is emptied
  // later.
  const plan = { sections: [section(0, "Lead", "lead", "male  lead - soft choir, ")] };
  expect(renderContextualPerformance("قال", plan, voices("auto")).lyrics).toBe(
    text("[Lead Vocal - soft]", "قال"),
  );
});
