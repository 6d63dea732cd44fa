/*
 * Keeps the saved references of the current account and which one is selected. The hook wraps the
 * shared result library; addReference and deleteReference do the work outside React, so tests can
 * call them with a plain library object. A picture is copied before its record is stored, and a
 * record is removed before its copies.
 */
import { useState } from "react";
import { asList, asRecord } from "../../../../lib/values";
import { text } from "../../../../lib/text";
import type { AiResultRecord } from "../../shared/library/aiResultRepository";
import { useAiResultLibrary, type AiResultLibrary } from "../../shared/library/useAiResultLibrary";
import type { PickedImage } from "../../shared/pickedImage";
import { MAX_REFERENCE_IMAGES } from "../request/validation";
import { deletePersistedReferenceAssets, persistReferenceAsset } from "./referencePictures";

/** A product or person that should look the same in every video. */
export interface AiVideoReference extends AiResultRecord {
  name: string;
  images: readonly PickedImage[];
}

const MAX_REFERENCES = 20;

type Library = Pick<AiResultLibrary, "scope" | "items" | "remember" | "remove">;

export function useAiVideoReferenceLibrary() {
  const library = useAiResultLibrary("video-reference");
  const [selected, setSelected] = useState({ scope: library.scope, id: "" });
  const references = library.items.filter(isReference);
  // The choice is stored with its account scope, so after a switch of account the old id no longer
  // counts and the first reference is selected.
  const selectedId = selected.scope === library.scope ? selected.id : "";
  // Also runs after an awaited save or deletion, when the account may have changed; isCurrent()
  // then decides whether the choice is still stored.
  const select = (id: string) => library.isCurrent() && setSelected({ scope: library.scope, id });
  return {
    library,
    references,
    /** The chosen reference, else the newest. */
    selectedReference: references.find(({ id }) => id === selectedId) ?? references[0] ?? null,
    setSelectedReferenceId: select,
    async addReference(name: string, images: readonly PickedImage[]): Promise<void> {
      select((await addReference(library, name, images)).id);
    },
    async deleteReference(id: string): Promise<void> {
      await deleteReference(library, id);
      select("");
    },
  };
}

export async function addReference(
  { scope, items, remember }: Library,
  name: string,
  pictures: readonly PickedImage[],
): Promise<AiVideoReference> {
  if (!name.trim()) throw new Error("اكتب اسم المرجع.");
  if (!pictures.length || pictures.length > MAX_REFERENCE_IMAGES) {
    throw new Error(`اختر من صورة واحدة إلى ${MAX_REFERENCE_IMAGES} صور.`);
  }
  if (items.length >= MAX_REFERENCES) {
    throw new Error("مكتبة المراجع ممتلئة. احذف مرجعًا غير مستخدم قبل الإضافة.");
  }
  // Declared outside the try, so that the catch knows which copies were already made.
  const images: PickedImage[] = [];
  try {
    for (const picture of pictures) images.push(await persistReferenceAsset(picture, scope));
    const id = `ref_${Date.now()}_${Math.random().toString(36).slice(2, 8)}`;
    return await remember({ id, name: name.trim(), images });
  } catch (error) {
    // A failed clean-up is ignored, so the caller gets the error that stopped the save.
    await deletePersistedReferenceAssets(images, scope).catch(() => undefined);
    throw error;
  }
}

export async function deleteReference({ scope, items, remove }: Library, id: string): Promise<void> {
  const reference = items.filter(isReference).find((item) => item.id === id);
  if (!reference) return;
  // The record goes first: if this fails, the copies it points to are still there.
  await remove(id);
  await deletePersistedReferenceAssets(reference.images, scope);
}

function isReference(item: AiResultRecord): item is AiVideoReference {
  // One image without a uri rejects the whole record, since deletion calls startsWith on each uri.
  return Boolean(text(item.name)) && asList(item.images).every((image) => text(asRecord(image).uri));
}
