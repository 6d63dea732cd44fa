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

/** The styles used to be stored on the server. They move to the phone, and only then does the server delete them. */

/**
 * Copies as many styles as there is room for. The others stay on the server until a later start of the app finds room.
 * The copied ones are noted, so that one that the user deletes meanwhile doesn't come back.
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

/** Returns the library with the style, unless it was copied before or there is no room for it. */
function withOldStyle(library: CompositionLibrary, style: CompositionStyleItem): CompositionLibrary {
  const { items, legacyTaken = [] } = library;
  if (legacyTaken.includes(nameOf(style))) return library;
  const isKnown = items.some((item) => isSameStyle(item, style));
  const grown = {
    ...library,
    items: isKnown ? items : [...items, style],
    legacyTaken: [...legacyTaken, nameOf(style)],
  };
  return growthProblem(library, grown) ? library : grown;
}

const nameOf = ({ id, version }: CompositionStyleItem) => `${id}:${version}`;

/** One move per account and run of the app. The next start continues an unfinished one. */
const moves = new Map<AccountScope, Promise<void>>();

/**
 * Returns the phone's library after the old one was moved, or after that has failed. `exportLibrary` returns the
 * server's data with the old `items`. `isOwner` returns true while the same account is signed in.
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
      // A reply without a list doesn't mean that the old library is empty.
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
