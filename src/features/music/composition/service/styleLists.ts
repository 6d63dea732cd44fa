/*
 * Fills the store's list of styles from the library on the device and the server's cached
 * templates, and applies the user's changes to both the library and the shown list. A load shows
 * what the device has first, then asks the server if all styles are wanted, and shows the list
 * again. The variable current holds the latest load, and an older one can no longer change the
 * screen. Changes are stored before they are shown, so a failed write leaves the list as it was.
 */
import { askInAlert } from "../../../../frame/askInAlert";
import { asList, asRecord } from "../../../../lib/values";
import { API } from "../../../../services/api";
import { replyData } from "../../../../services/replies";
import { loadMusicDiscovery, readMusicDiscovery } from "../../../ai/shared/discovery/musicDiscovery";
import { ensureCompositionLibrary } from "../library/oldLibrary";
import { readCompositionLibrary, type CompositionLibrary } from "../library/storedLibrary";
import { isSameStyle, readStyleItem, type CompositionStyleItem } from "../library/styleItem";
import {
  compositionLibraryView,
  favoriteCompositionStyle,
  removeCompositionStyle,
  saveCompositionStyle,
  type CompositionLibraryView,
} from "../library/styleLibrary";
import type { CompositionFormValues } from "../compositionForm";
import { ask, type CompositionStore } from "./compositionState";

interface StylesLoad {
  view: CompositionLibraryView;
  isPending: boolean;
  work: Promise<void>;
}

/** Loads and changes the shown list: the server's templates, the favourites or the account's own styles. */
export function createStyleLists(store: CompositionStore) {
  const { scope, discoveryScope, snapshot, update, isHere, inputs, runAlone } = store;
  let current: StylesLoad | null = null;

  function loadStyles(view: CompositionLibraryView = "all", { force = false } = {}): Promise<void> {
    if (!isHere()) return Promise.resolve();
    // A second call for the view that is still loading shares its promise, and its force has no
    // effect. Another view starts a new load.
    if (current?.isPending && current.view === view) return current.work;
    // The load has to exist before fill can receive it, so work starts as a placeholder and gets
    // the real promise just below.
    const load: StylesLoad = { view, isPending: true, work: Promise.resolve() };
    current = load;
    load.work = fill(load, force);
    return load.work;
  }

  async function fill(load: StylesLoad, force: boolean): Promise<void> {
    // If "favorites" is opened while "all" is loading, the reply for "all" must not replace the
    // favourites. Its late results and errors are dropped here.
    const isCurrent = () => current === load && isHere();
    const show = (library: CompositionLibrary) => {
      if (!isCurrent()) return;
      const styles = compositionLibraryView(library, cachedTemplates(discoveryScope) ?? [], load.view);
      // The list and its kind change in one update, because toggleFavorite relies on the kind to
      // decide what stays in the list.
      update({ styles, stylesKind: load.view });
    };
    update({ stylesLoading: true, stylesError: "" });
    try {
      const library = await readCompositionLibrary(scope);
      show(library);
      // Until both flags are set, each load tries the move again. It isn't awaited, so a slow or
      // failed move doesn't hold up the templates.
      if (!library.legacyImported || !library.legacyRetired) {
        moveOldLibrary()
          .then(show)
          .catch(() => {
            if (isCurrent()) update({ stylesError: "تعذّر تحميل أنماطك المحفوظة. يمكنك متابعة التأليف." });
          });
      }
      if (load.view === "all") {
        const askServer = () => API.musicComposition("styles");
        await loadMusicDiscovery(discoveryScope, "composition-styles", askServer, { force });
        // The library is read again because it may have changed during the request, for example by
        // a new favourite. Showing the first copy would bring back the old list.
        show(await readCompositionLibrary(scope));
      }
    } catch {
      const stylesError = "تعذّر تحميل القوالب. يمكنك متابعة التأليف أو إعادة التحديث.";
      if (isCurrent()) update({ stylesError });
    } finally {
      // Cleared even for a load that was replaced, while the loading sign is left to the load that
      // replaced it.
      load.isPending = false;
      if (isCurrent()) update({ stylesLoading: false });
    }
  }

  function moveOldLibrary(): Promise<CompositionLibrary> {
    // The scope holds the id in encoded form: "account:a%20b" gives "a b".
    const ownerUniqueId = decodeURIComponent(scope.replace(/^account:/, ""));
    return ensureCompositionLibrary(
      scope,
      () => ask("export-library", { ownerUniqueId }),
      isHere,
      () => ask("retire-library", { ownerUniqueId, localPersisted: true }),
    );
  }

  // Works on the list as it is when the change is shown, not on one read before the storage was
  // awaited.
  const changeShown = (change: (styles: CompositionStyleItem[]) => CompositionStyleItem[]) => {
    if (isHere()) update({ styles: change(snapshot().styles ?? []) });
  };

  return {
    loadStyles,

    toggleFavorite: (item: CompositionStyleItem) =>
      runAlone(async () => {
        await favoriteCompositionStyle(scope, item);
        // Among the favourites, a style that has just lost its mark disappears. In the other views
        // it stays and just shows the new mark.
        const isShown = ({ favorite }: CompositionStyleItem) =>
          favorite || snapshot().stylesKind !== "favorites";
        changeShown((styles) =>
          styles
            .map((style) => (isSameStyle(style, item) ? { ...style, favorite: !style.favorite } : style))
            .filter(isShown),
        );
      }),

    async deleteStyle(item: Pick<CompositionStyleItem, "id" | "version">): Promise<void> {
      if (snapshot().busy) return;
      // The question is asked outside runAlone, so an unanswered alert doesn't occupy it.
      const isMeant = await askInAlert("حذف النمط", "حذف النمط المحفوظ على هذا الجهاز؟", [
        { text: "إلغاء", style: "cancel", answer: false },
        { text: "حذف", style: "destructive", answer: true },
      ]);
      if (!isMeant) return;
      await runAlone(async () => {
        await removeCompositionStyle(scope, item);
        changeShown((styles) => styles.filter(({ id }) => id !== item.id));
      });
    },

    /** Resolves to true once the style is stored on the phone. */
    async saveStyle(label: string): Promise<boolean> {
      const isSaved = await runAlone(async () => {
        const snapshotToSave = savableStyle(inputs().values);
        if (!snapshotToSave) throw new Error("اكتب نمطًا أو طبّق نتيجة التحليل أولًا.");
        await saveCompositionStyle(scope, { snapshot: snapshotToSave, label });
        // The notice is skipped once the panel is gone, but the result is still true because the
        // style was stored.
        if (isHere()) update({ notice: "تم حفظ النمط على جهازك." });
        return true;
      });
      return isSaved === true;
    },
  };
}

/** The style that would be saved: the form's own, or the one that was made of the description. */
export function savableStyle({ method, currentSnapshot, result }: CompositionFormValues) {
  // Any method other than "manual" takes the result, which is null until there is one. A snapshot
  // with an empty style can't be saved either.
  const snapshot = method === "manual" ? currentSnapshot : result;
  return snapshot?.style ? snapshot : null;
}

/** The templates of the server's last reply; null before the first load. */
export function cachedTemplates(discoveryScope: string): CompositionStyleItem[] | null {
  const reply = readMusicDiscovery(discoveryScope, "composition-styles");
  // Null means that nothing was loaded yet, while an empty list means a reply without usable
  // templates.
  return reply && asList(replyData(reply).items).flatMap(readTemplate);
}

/** Returns an empty list for a template that can't be used. */
function readTemplate(value: unknown): CompositionStyleItem[] {
  try {
    // The scope comes after the spread, so it overrides one sent by the server, and a template
    // can't appear as one of the user's own styles.
    return [readStyleItem({ ...asRecord(value), scope: "public" })];
  } catch {
    return [];
  }
}
