import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";
import { Text } from "../../Text";

/** Stands in for the app while the phone restarts on earlier scripts; says what to do where it can't by itself. */
export function RollbackScreen({ restart }: { restart: Promise<boolean> }) {
  const [isStuck, setIsStuck] = useState(false);
  useEffect(() => void restart.then((restarts) => setIsStuck(!restarts)), [restart]);
  return (
    <View style={styles.page}>
      {isStuck && (
        <Text style={styles.text}>
          تعذر تشغيل التحديث الأخير. أغلق التطبيق من قائمة التطبيقات المفتوحة، ثم افتحه من جديد.
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, justifyContent: "center", padding: 32, backgroundColor: "#070914" },
  text: { color: "#FFFFFF", fontSize: 18, lineHeight: 30, textAlign: "center" },
});
