/*
 * Lays out the input fields of two song tools, extending a song and replacing a part of it. The
 * values and changes go through the `form` that each `ProcessingField` receives, so the only state
 * held here is whether the details are unfolded. When a part is replaced, the title, style and
 * lyrics move between the main list and the details, depending on what is known about the song.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { row, SV_SPACE, SVButton, SVText } from "../../../ui";
import { ProcessingField, type ProcessingForm } from "./ProcessingField";

/**
 * Also limits the description of the new part, not just lyrics.
 */
const LYRICS_LIMIT = 5000;
const TITLE_LIMIT = 100;

/** The fields for extending a song. */
export function ExtendFields({ form }: { form: ProcessingForm }) {
  return (
    <>
      <ProcessingField form={form} name="continueAt" label="ابدأ التمديد من الثانية" seconds />
      <Note>{`المدة: ${form.composer.sourceDuration.toFixed(1)} ث`}</Note>
      <ProcessingField form={form} name="title" label="عنوان النسخة الجديدة" maxLength={TITLE_LIMIT} />
      <ProcessingField form={form} name="style" label="النمط الموسيقي" multiline />
      <ProcessingField form={form} name="lyrics" label="الكلمات المضافة" maxLength={LYRICS_LIMIT} multiline />
    </>
  );
}

/** The fields for replacing a part of the song. The user fills in what the server doesn't know about the song. */
export function ReplaceFields({ form }: { form: ProcessingForm }) {
  // Hides only optional or already known values; a field that must be filled in is shown outside
  // the details.
  const [isOpen, setOpen] = useState(false);
  const { composer } = form;
  const { editContextLoading, missingEditLyrics, missingEditTitle, missingEditTags } = composer;
  // The title and the tags are each built once and placed in one of two spots: in the main list if
  // missing, else in the details. The two conditions are opposites, so a field never appears
  // twice.
  const title = <ProcessingField form={form} name="title" label="عنوان الأغنية" maxLength={TITLE_LIMIT} />;
  const tags = <ProcessingField form={form} name="tags" label="النمط الموسيقي" multiline />;
  // The label is left out because it differs between the two spots. `as const` keeps `name` a
  // literal type instead of a plain string. While the lyrics are being fetched, neither spot shows
  // them, so the user can't type into a field that is about to be filled.
  const lyrics = { form, name: "fullLyrics", maxLength: LYRICS_LIMIT, multiline: true } as const;
  return (
    <>
      <Note>{`مدة الأغنية: ${composer.sourceDuration.toFixed(1)} ث`}</Note>
      <View style={styles.window}>
        <View style={styles.end}>
          <ProcessingField form={form} name="infillStartS" label="من الثانية" seconds />
        </View>
        <View style={styles.end}>
          <ProcessingField form={form} name="infillEndS" label="إلى الثانية" seconds />
        </View>
      </View>
      <ProcessingField
        form={form}
        name="prompt"
        label="وصف الجزء الجديد"
        maxLength={LYRICS_LIMIT}
        multiline
      />
      {editContextLoading ? <Note>جلب كلمات الأغنية…</Note> : null}
      {missingEditLyrics && !editContextLoading ? (
        <ProcessingField {...lyrics} label="كلمات الأغنية كاملة" />
      ) : null}
      {missingEditTitle ? title : null}
      {missingEditTags ? tags : null}
      <SVButton
        title={isOpen ? "إخفاء التفاصيل" : "مراجعة الكلمات والإعدادات"}
        icon={isOpen ? "chevron-up" : "chevron-down"}
        variant="ghost"
        compact
        onPress={() => setOpen(!isOpen)}
      />
      {isOpen ? (
        <>
          {missingEditLyrics || editContextLoading ? null : (
            <ProcessingField {...lyrics} label="الكلمات الكاملة بعد التعديل" />
          )}
          {missingEditTitle ? null : title}
          {missingEditTags ? null : tags}
          <ProcessingField
            form={form}
            name="lyrics"
            label="كلمات المقطع (اختياري)"
            maxLength={LYRICS_LIMIT}
            multiline
          />
        </>
      ) : null}
    </>
  );
}

/**
 * Takes a single string, so callers build text with numbers as a template: a duration of 45.5
 * gives "45.5 ث".
 */
const Note = ({ children }: { children: string }) => (
  <SVText type="label" color="textMuted">
    {children}
  </SVText>
);

/**
 * Both ends of the time window have `flex: 1`, which gives them equal widths in their row.
 */
const styles = StyleSheet.create({
  window: { ...row, gap: SV_SPACE[3] },
  end: { flex: 1 },
});
