/*
 * Edits a single instruction string through two menus and a text field. The string is the one
 * stored form: each render splits it with `assistantPreferences`, and each change joins the parts
 * again with `assistantInstructions`. Only the open menu and the error text are kept locally. With
 * the "preserve" style the menus are hidden and the text field alone remains.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { row, SV_SPACE, SVTextField } from "../../../../ui";
import { SVListSelect } from "../../../ai/shared/controls/SVListSelect";
import {
  assistantInstructions,
  assistantPreferences,
  MUSIC_ASSISTANT_BACKING,
  MUSIC_ASSISTANT_VOICES,
} from "../../engine";
import type { MusicAssistant } from "../useAiMusicAssistant";

interface InstructionsProps {
  assistant: MusicAssistant;
  onFocus: () => void;
}

/**
 * An `id` is both the key into the parsed preferences and the key of the change that a choice
 * makes, so a new menu needs a preference of the same name. `as const` keeps the ids literal,
 * which `Menu` relies on.
 */
const MENUS = [
  { id: "voice", label: "الصوت", items: MUSIC_ASSISTANT_VOICES },
  { id: "backing", label: "المرددون", items: MUSIC_ASSISTANT_BACKING },
] as const;

type Menu = (typeof MENUS)[number]["id"];

/** The user's instructions to the assistant. A composition already has its voices. */
export function Instructions({ assistant, onFocus }: InstructionsProps) {
  const { userInstructions, setUserInstructions, busy, styleMode } = assistant;
  // One value serves both menus, so opening one closes the other.
  const [openMenu, setOpenMenu] = useState<Menu | null>(null);
  const [error, setError] = useState("");
  const preferences = assistantPreferences(userInstructions);
  const isIdle = busy === "";
  const keepsStyle = styleMode === "preserve";

  function change(changes: Partial<Pick<typeof preferences, Menu | "details">>): void {
    // Parts that aren't in `changes` carry over. With "Lead: duet", "Backing: auto" and some
    // details, `change({ voice: "male" })` gives "Lead: male" and leaves the other two as they
    // were.
    const { voice, backing, details } = { ...preferences, ...changes };
    const instructions = assistantInstructions(voice, details, backing);
    setError(instructions === null ? "اختصر التفاصيل الإضافية قليلًا." : "");
    // Null means that the parts can't be joined into valid instructions. The stored string then
    // stays as it was and the error shows, until a later change succeeds and clears it.
    if (instructions !== null) setUserInstructions(instructions);
  }

  return (
    <>
      {keepsStyle ? null : (
        <View style={styles.menus}>
          {MENUS.map(({ id, label, items }) => (
            <View key={id} style={styles.menu}>
              <SVListSelect
                label={label}
                value={preferences[id]}
                items={items}
                getValue={(item) => item.id}
                getTitle={(item) => item.title}
                onChange={(chosen) => change({ [id]: chosen })}
                disabled={!isIdle}
                isOpen={openMenu === id}
                onToggle={() => setOpenMenu(openMenu === id ? null : id)}
                placeholder={preferences[id]}
                maxHeight={240}
              />
            </View>
          ))}
        </View>
      )}
      <SVTextField
        label={keepsStyle ? "توجيه النطق والأداء" : "توجيه الكلمات والصوت والنمط"}
        aria-label="تعليمات المساعد الإضافية"
        placeholder={
          keepsStyle
            ? "مثال: صوت رجالي قوي وفخم دون صراخ؛ اللهجة حسب الكلمات"
            : "صف اللهجة أو الصوت أو النمط المطلوب"
        }
        value={preferences.details}
        onChangeText={(details) => change({ details })}
        onFocus={onFocus}
        maxLength={preferences.maxDetails}
        editable={isIdle}
        multiline
        error={error}
      />
    </>
  );
}

const styles = StyleSheet.create({
  menus: { ...row, alignItems: "flex-start", flexWrap: "wrap", gap: SV_SPACE[2] },
  menu: { flexGrow: 1, flexBasis: 140 },
});
