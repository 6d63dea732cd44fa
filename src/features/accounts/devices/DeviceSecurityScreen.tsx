/*
 * Lists the account's devices and turns presses into changes, most of them after a question.
 * Loading, running changes and signing out are done by `useDevices`, while this screen supplies
 * the request details and the texts. The hook's `running` mark ties the two together: it disables
 * the buttons during a change and shows which row is busy.
 */
import { ScrollView, StyleSheet } from "react-native";
import { useApp } from "../../../frame/AppContext";
import { showAlert } from "../../../platform/alert";
import {
  SV_SPACE,
  SVButton,
  SVEmptyState,
  SVNotice,
  SVPressable,
  SVRefreshControl,
  SVSpinner,
  SVSurface,
  SVText,
  useSVTheme,
} from "../../../ui";
import type { AccountDevice } from "./accountDevice";
import { DeviceRow } from "./DeviceRow";
import { useDevices } from "./useDevices";

/**
 * Asks before an action that is hard to take back. `onConfirm` runs only from the second button,
 * and cancelling does nothing.
 */
function confirm(title: string, text: string, confirmLabel: string, onConfirm: () => void) {
  showAlert(title, text, [
    { text: "إلغاء", style: "cancel" },
    { text: confirmLabel, style: "destructive", onPress: onConfirm },
  ]);
}

/** The account's phones: approve a waiting one, sign others out, or all of them. */
export function DeviceSecurityScreen() {
  const app = useApp();
  const { colors } = useSVTheme();
  const { devices, loading, refreshing, loadError, running, load, run, signOutHere, signOutEverywhere } =
    useDevices(app);
  // An empty mark means that nothing is running. Any other value locks the rows and the bulk
  // buttons alike.
  const disabled = running !== "";

  // Runs at once, without a question, unlike rejecting and revoking. `key` marks the row that
  // shows the spinner, while `id` is what the request carries, so the two must not be swapped.
  const approve = ({ id, key }: AccountDevice) =>
    run({
      mark: key,
      change: "approve",
      body: { device_id: id },
      notice: "تم اعتماد الجهاز. يجب تسجيل الدخول منه مرة أخرى لإصدار جلسة آمنة جديدة.",
    });
  // A device without a name is called "this device" in the question, so the sentence stays
  // complete.
  const reject = ({ id, key, name }: AccountDevice) =>
    confirm("رفض الجهاز", `هل تريد رفض ${name || "هذا الجهاز"}؟`, "رفض", () =>
      run({ mark: key, change: "reject", body: { device_id: id }, notice: "تم رفض الجهاز." }),
    );
  // Asks first because the other phone loses its session and needs a new approval to return. The
  // request is built inside the callback, so nothing is sent if the user cancels.
  const revoke = ({ id, key, name }: AccountDevice) =>
    confirm(
      "تسجيل خروج الجهاز",
      `سيتم إبطال جلسة ${name || "هذا الجهاز"} وإلغاء اعتماده. سيحتاج إلى موافقة جديدة عند تسجيل الدخول مرة أخرى.`,
      "تسجيل خروج",
      () =>
        run({
          mark: key,
          change: "revoke",
          body: { device_id: id },
          notice: "تم تسجيل خروج الجهاز وإلغاء اعتماده.",
        }),
    );
  // Has no single device, so it sends no body and uses a mark of its own. That mark is meant to
  // match no device key: the buttons are disabled, but no row shows a spinner.
  const revokeOthers = () =>
    confirm(
      "تسجيل خروج الأجهزة الأخرى",
      "سيبقى هذا الجهاز فقط مسجلاً، وستحتاج الأجهزة الأخرى إلى موافقة جديدة عند محاولة الدخول.",
      "متابعة",
      () =>
        run({ mark: "other-devices", change: "revoke-others", notice: "تم تسجيل خروج جميع الأجهزة الأخرى." }),
    );
  // Hands over to the hook's sign-out instead of `run`, as this ends the session in use. Its
  // button appears only if the list contains the current device.
  const leaveThisDevice = () =>
    confirm("تسجيل خروج هذا الجهاز", "هل تريد تسجيل الخروج من هذا الجهاز؟", "تسجيل خروج", signOutHere);
  // Includes the current device, unlike `revokeOthers`. Its button is shown whenever the list has
  // loaded and is not empty.
  const leaveEverywhere = () =>
    confirm(
      "تسجيل خروج من جميع الأجهزة",
      "سيتم إبطال جميع الجلسات وإلغاء اعتماد جميع الأجهزة، بما فيها هذا الجهاز. عند الدخول مرة أخرى سيحتاج الجهاز إلى اعتماد جديد.",
      "تسجيل خروج من الكل",
      signOutEverywhere,
    );

  // Shared by the three buttons under the list. `as const` keeps "secondary" a literal type, which
  // a plain object would widen to string.
  const bulk = { variant: "secondary", disabled } as const;
  // The states are tested in order: loading, then an error, then an empty list. An error therefore
  // hides devices that are still held. Pulling down loads with `asRefresh`, whereas pressing the
  // error calls `load` without it. The notice at the end stays visible in all of these states.
  return (
    <ScrollView
      contentContainerStyle={styles.content}
      refreshControl={
        <SVRefreshControl refreshing={refreshing} onRefresh={() => load({ asRefresh: true })} />
      }
    >
      {loading ? (
        <SVSurface style={styles.state}>
          <SVSpinner color={colors.primary} />
          <SVText color="textMuted" align="center">
            جاري تحميل الأجهزة...
          </SVText>
        </SVSurface>
      ) : loadError ? (
        <SVPressable onPress={() => load()}>
          <SVEmptyState icon="cloud-offline-outline" title={loadError} description="اضغط لإعادة المحاولة" />
        </SVPressable>
      ) : devices.length === 0 ? (
        <SVEmptyState icon="phone-portrait-outline" title="لا توجد أجهزة مسجلة لهذا الحساب." />
      ) : (
        <>
          {devices.map((device, position) => (
            <DeviceRow
              key={device.key}
              device={device}
              position={position}
              isBusy={running === device.key}
              disabled={disabled}
              onApprove={() => approve(device)}
              onReject={() => reject(device)}
              onRevoke={() => revoke(device)}
            />
          ))}
          <SVSurface bordered style={styles.bulk}>
            {devices.some(({ isCurrent }) => isCurrent) && (
              <SVButton
                {...bulk}
                icon="log-out-outline"
                title="تسجيل خروج هذا الجهاز"
                onPress={leaveThisDevice}
              />
            )}
            {devices.some(({ isCurrent, status }) => !isCurrent && status === "approved") && (
              <SVButton
                {...bulk}
                icon="phone-portrait-outline"
                title="تسجيل خروج الأجهزة الأخرى"
                onPress={revokeOthers}
              />
            )}
            <SVButton
              {...bulk}
              icon="shield-outline"
              title="تسجيل خروج من جميع الأجهزة"
              onPress={leaveEverywhere}
            />
          </SVSurface>
        </>
      )}
      <SVNotice text="إلغاء اعتماد جهاز يبطل جلساته ورمز الإشعارات الخاص به. أي محاولة دخول لاحقة من جهاز غير معتمد تُعاد إلى حالة انتظار الموافقة ولا تُنشئ جلسة تلقائيًا." />
    </ScrollView>
  );
}

/**
 * Built once from constants, because nothing here depends on the theme. The spinner's colour does,
 * and is passed to it directly.
 */
const styles = StyleSheet.create({
  content: { padding: SV_SPACE.page, gap: SV_SPACE[3] },
  state: { padding: SV_SPACE[6], gap: SV_SPACE[3] },
  bulk: { padding: SV_SPACE[3], gap: SV_SPACE[2] },
});
