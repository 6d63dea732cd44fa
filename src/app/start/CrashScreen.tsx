/*
 * Shows what is known about a crash and lets the user copy the report, delete the stored error or
 * take an offered update. The error, its source and the component stack are combined into one
 * report, which is both displayed and copied. The page is built from plain React Native parts with
 * fixed colours. It measures the safe area itself and passes the result down to `ApkOffer`.
 */
import { useState } from "react";
// The UI kit may be what has crashed.
// eslint-disable-next-line no-restricted-imports
import { Pressable, ScrollView, StatusBar, StyleSheet, View } from "react-native";
import { SafeAreaInsetsContext, SafeAreaListener } from "react-native-safe-area-context";
import { useCrashFix } from "../../features/updates/ota/crashFix";
import { showAlert } from "../../platform/alert";
import { writeClipboard } from "../../platform/clipboard";
import { storage } from "../../platform/storage";
import { Text } from "../../platform/Text";
import { getBootStage } from "./bootStage";
import { ApkOffer } from "./ApkOffer";
import { LAST_RUNTIME_ERROR_KEY, runtimeErrorReport } from "./runtimeErrors";

interface CrashScreenProps {
  /**
   * The default title applies only when this is left out. An empty string would be shown as an
   * empty title.
   */
  title?: string;
  error?: unknown;
  info?: { componentStack?: string };
  source?: string;
}

/** Replaces the whole app after a crash, so only `ApkOffer` may use providers, the theme or the UI kit. */
export function CrashScreen({
  title = "حدث خطأ في تشغيل التطبيق",
  error,
  info,
  source = "",
}: CrashScreenProps) {
  // Built again on each render, so a component stack that arrives after the first one still gets
  // into the report.
  const report = runtimeErrorReport(source, error, info?.componentStack);
  const fixText = useCrashFix();
  // The insets start at zero and are replaced once `SafeAreaListener` reports them. No provider
  // above this screen is needed for that.
  const [insets, setInsets] = useState({ top: 0, right: 0, bottom: 0, left: 0 });

  // Both outcomes end in an alert, so a failed copy is reported to the user and doesn't become an
  // unhandled rejection.
  const copyReport = () =>
    writeClipboard(report).then(
      () => showAlert("تم نسخ تفاصيل الخطأ."),
      () => showAlert("تعذر نسخ تفاصيل الخطأ."),
    );
  // Deletes only the stored copy. The report on the screen comes from the props and stays.
  const removeStoredError = () =>
    storage.removeItem(LAST_RUNTIME_ERROR_KEY).then(
      () => showAlert("تم حذف آخر خطأ محفوظ."),
      () => showAlert("تعذر حذف الخطأ المحفوظ."),
    );

  return (
    <SafeAreaListener style={styles.page} onChange={(screen) => setInsets(screen.insets)}>
      <ScrollView contentContainerStyle={[styles.content, { paddingBottom: EDGE + insets.bottom }]}>
        <StatusBar translucent backgroundColor="transparent" barStyle="light-content" />
        <Text style={styles.sign}>{"\u26A0\uFE0F"}</Text>
        <Text style={styles.title}>{title}</Text>
        <Text style={styles.text}>ظهرت شاشة التشخيص بدل الشاشة السوداء. انسخ التفاصيل وأرسلها كما هي.</Text>
        {fixText ? <Text style={[styles.text, styles.fix]}>{fixText}</Text> : null}
        <View style={styles.box}>
          <Text style={styles.fact}>المصدر: {source || "unknown"}</Text>
          <Text style={styles.fact}>مرحلة التشغيل: {getBootStage()}</Text>
          <Text style={styles.fact}>النظام: android</Text>
        </View>
        <ScrollView style={[styles.box, styles.reportBox]} nestedScrollEnabled>
          <Text selectable style={styles.report}>
            {report}
          </Text>
        </ScrollView>
        <CrashButton title="نسخ تفاصيل الخطأ" onPress={copyReport} isMain />
        <CrashButton title="حذف آخر خطأ محفوظ" onPress={removeStoredError} />
      </ScrollView>
      <SafeAreaInsetsContext value={insets}>
        <ApkOffer />
      </SafeAreaInsetsContext>
    </SafeAreaListener>
  );
}

/**
 * Later styles win, so the main colour replaces the plain one, and a pressed button of either kind
 * is dimmed.
 */
function CrashButton({ title, onPress, isMain }: { title: string; onPress: () => void; isMain?: boolean }) {
  return (
    <Pressable
      role="button"
      onPress={onPress}
      style={({ pressed }) => [styles.button, isMain && styles.mainButton, pressed && styles.pressed]}
    >
      <Text style={styles.buttonText}>{title}</Text>
    </Pressable>
  );
}

/**
 * The sum with the bottom inset replaces the bottom part of `padding`: an inset of 24 gives 44,
 * which keeps the last button clear of the system bar.
 */
const EDGE = 20;
const arabic = { textAlign: "right", writingDirection: "rtl" } as const;

/**
 * The report is set from left to right, unlike the Arabic text around it, because stack traces are
 * unreadable when their direction is reversed. Its box stops growing at 320 and scrolls on its
 * own, so a long trace doesn't push the buttons far down.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: "#070914" },
  content: { padding: EDGE, paddingTop: 56, gap: 14 },
  sign: { fontSize: 44, textAlign: "center" },
  title: { color: "#F7F8FC", fontSize: 20, fontWeight: "900", textAlign: "center", writingDirection: "rtl" },
  text: { color: "#B7BED1", fontSize: 14, lineHeight: 22, textAlign: "center", writingDirection: "rtl" },
  fix: { color: "#F7F8FC", fontWeight: "900" },
  box: { backgroundColor: "#101525", borderRadius: 16, padding: 14 },
  fact: { color: "#F7F8FC", fontSize: 13, lineHeight: 22, ...arabic },
  reportBox: { maxHeight: 320 },
  report: { color: "#B7BED1", fontSize: 12, lineHeight: 18, textAlign: "left", writingDirection: "ltr" },
  button: { backgroundColor: "#1A2137", borderRadius: 16, padding: 15 },
  mainButton: { backgroundColor: "#7C6CFF" },
  pressed: { opacity: 0.78 },
  buttonText: { color: "#FFFFFF", fontSize: 14, fontWeight: "900", textAlign: "center" },
});
