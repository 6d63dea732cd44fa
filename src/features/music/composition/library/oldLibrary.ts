import { asRecord } from "../../../../lib/values";
import type { AccountScope } from "../../../../services/session/accountScope";
import {
  changeLibrary,
  growthProblem,
  readCompositionLibrary,
  readOldStyle,
  type CompositionLibrary,
} from "./storedLibrary";
import { isSameStyle, type CompositionStyleItem } from "./styleItem";

/** The server once kept the styles. They move to the phone, and only then does the server give them up. */

/**
 * Takes over as many as there is room for. The others stay on the server until a later start finds room; which were
 * taken is noted, so that one that is deleted meanwhile does not come back.
 */
export async function importCompositionLibrary(
  scope: AccountScope,
  legacyItems: readonly unknown[],
): Promise<CompositionLibrary> {
  return changeLibrary(scope, (library) => {
    if (library.legacyImported) return library;
    const styles = legacyItems.map(readOldStyle);
    const { legacyTaken = [], ...merged } = styles.reduce(withOldStyle, library);
    const isComplete = styles.every((style) => legacyTaken.includes(nameOf(style)));
    if (!isComplete) return { ...merged, legacyTaken };
    return { ...merged, legacyImported: true, ...(!styles.length && { legacyRetired: true }) };
  });
}

/** With the style, unless it was there before or there is no room for it. */
function withOldStyle(library: CompositionLibrary, style: CompositionStyleItem): CompositionLibrary {
  const { items, legacyTaken = [] } = library;
  if (legacyTaken.includes(nameOf(style))) return library;
  const isThere = items.some((item) => isSameStyle(item, style));
  const grown = {
    ...library,
    items: isThere ? items : [...items, style],
    legacyTaken: [...legacyTaken, nameOf(style)],
  };
  return growthProblem(library, grown) ? library : grown;
}

const nameOf = ({ id, version }: CompositionStyleItem) => `${id}:${version}`;

/** One move a run for each account; what it does not finish goes on at the next start. */
const moves = new Map<AccountScope, Promise<void>>();

/**
 * Gives the phone's library once the old one has moved, or could not. `exportLibrary` gives the server's data with the
 * old `items`; `isOwner` says whether the account that asked is still signed in.
 */
export async function ensureCompositionLibrary(
  scope: AccountScope,
  exportLibrary: () => Promise<unknown>,
  isOwner: () => boolean,
  retireLibrary?: () => Promise<unknown>,
): Promise<CompositionLibrary> {
  const library = await readCompositionLibrary(scope);
  if ((library.legacyImported && library.legacyRetired) || !isOwner()) return library;

  async function move(): Promise<void> {
    let { legacyImported, legacyRetired } = library;
    if (!legacyImported) {
      const { items } = asRecord(await exportLibrary());
      // An answer without a list says nothing of the old library, least of all that it is empty.
      if (!isOwner() || !Array.isArray(items)) return;
      ({ legacyImported, legacyRetired } = await importCompositionLibrary(scope, items));
    }
    if (!legacyImported || legacyRetired || !retireLibrary || !isOwner()) return;
    await retireLibrary();
    await changeLibrary(scope, (current) => ({ ...current, legacyRetired: true }));
  }

  const running = moves.get(scope) ?? move().catch(() => undefined);
  moves.set(scope, running);
  await running;
  return readCompositionLibrary(scope);
}
