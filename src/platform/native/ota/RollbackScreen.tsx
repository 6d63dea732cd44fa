import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";
import { Text } from "../../Text";

/** Replaces the app during a rollback. If the app can't restart by itself, tells the agent how to do it. */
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
