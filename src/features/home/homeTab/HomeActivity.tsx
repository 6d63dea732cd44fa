/*
 * Lists the operations it is given under a heading with a button that opens the full log. An empty
 * list is replaced by a spinner, a "nothing recent" text or a load error, depending on the two
 * flags. Each record's status is turned into a label, colour and icon, which its row uses for the
 * badge, the status text and, if need be, the second line.
 */
import { View } from "react-native";
import { firstText, text } from "../../../lib/text";
import type { OperationRecord } from "../../../services/operations/ledger";
import {
  type SVColorRole,
  SVIcon,
  type SVIconName,
  SVPressable,
  SVSpinner,
  SVText,
  useDarkMode,
  useSVTheme,
} from "../../../ui";
import { signedMoney } from "../../wallet/log/operationDisplay";
import { createStyles } from "./homeStyles";

interface HomeActivityProps {
  items: readonly OperationRecord[];
  /**
   * Matters only while the list is empty: rows that are already there stay visible during a load.
   */
  isLoading?: boolean;
  /** False if the operations couldn't be loaded. */
  isKnown?: boolean;
  onOpenAll: () => void;
}

interface Status {
  label: string;
  color: SVColorRole;
  icon: SVIconName;
}

/**
 * The fallback for a missing status and for one that the map below doesn't list.
 */
const PENDING: Status = { label: "معلقة", color: "warning", icon: "time-outline" };

/**
 * Keys must be lower case, because the lookup lowers the status first: "Success" finds "success".
 */
const STATUSES = new Map<string, Status>([
  ["success", { label: "ناجحة", color: "success", icon: "checkmark" }],
  ["failed", { label: "فاشلة", color: "danger", icon: "close" }],
  ["refunded", { label: "مسترجعة", color: "info", icon: "return-down-back-outline" }],
  ["cancelled", { label: "ملغاة", color: "textMuted", icon: "ban-outline" }],
  ["review", { label: "مراجعة", color: "warning", icon: "shield-outline" }],
]);

/** A status from the provider is more recent than the log's. */
function statusOf({ remoteStatus, status }: OperationRecord): Status {
  // An empty remote status falls through to the log's own. With status "success" and remoteStatus
  // "failed", the result is the failed entry; with neither set, it is PENDING.
  return STATUSES.get(text(remoteStatus || status).toLowerCase()) ?? PENDING;
}

/** The last operations, in the order given. */
export function HomeActivity({ items, isLoading = false, isKnown = true, onOpenAll }: HomeActivityProps) {
  const styles = createStyles(useDarkMode());
  const { colors } = useSVTheme();
  // A row's key is its uid, then its id. The index is used only when both are empty, since it
  // moves to another record when a new operation arrives at the top.
  return (
    <View style={styles.section}>
      <View style={styles.sectionHead}>
        <SVText type="section" role="heading">
          آخر العمليات
        </SVText>
        <SVPressable hitSlop={6} onPress={onOpenAll} style={styles.openAll}>
          <SVText type="label" color="primary">
            عرض الكل
          </SVText>
          <SVIcon name="chevron-back" size={14} color={colors.primary} />
        </SVPressable>
      </View>
      <View style={styles.list}>
        {items.length ? null : (
          <View style={styles.empty}>
            {isLoading ? (
              <SVSpinner label="جاري تحميل العمليات" color={colors.primary} />
            ) : (
              <>
                <SVIcon name="receipt-outline" size={20} color={colors.textMuted} />
                <SVText color="textMuted" style={styles.emptyText}>
                  {isKnown ? "لا توجد عمليات حديثة" : "تعذر جلب العمليات من الخادم."}
                </SVText>
              </>
            )}
          </View>
        )}
        {items.map((item, index) => (
          <Operation
            key={item.uid || item.id || `${item.pkgName || "operation"}-${index}`}
            item={item}
            isLast={index === items.length - 1}
          />
        ))}
      </View>
    </View>
  );
}

interface OperationProps {
  item: OperationRecord;
  /**
   * The last row has no divider below it.
   */
  isLast: boolean;
}

function Operation({ item, isLast }: OperationProps) {
  const styles = createStyles(useDarkMode());
  const { colors } = useSVTheme();
  const { label, color, icon } = statusOf(item);
  // Appending 1F adds an alpha of 31/255, about 12%, to the status colour. This needs theme
  // colours written as six-digit hex; a named or rgba() colour would give an invalid string. The
  // muted status takes a ready surface colour instead.
  const tint = color === "textMuted" ? colors.surfaceInteractive : `${colors[color]}1F`;
  // Each text has a fallback, so no line is blank: a general word for the title, the status label
  // for the target. The hyphen in the amount becomes a true minus sign; replace() with a string
  // changes only the first one, which is enough for a single leading sign.
  return (
    <View style={[styles.operation, !isLast && styles.divider]}>
      <View style={[styles.status, { backgroundColor: tint }]}>
        <SVIcon name={icon} size={17} color={colors[color]} />
      </View>
      <View style={styles.texts}>
        <SVText numberOfLines={1} style={styles.operationTitle}>
          {firstText(item.title, item.pkgName, item.serviceName) || "عملية"}
        </SVText>
        <SVText type="label" color="textMuted" numberOfLines={1} style={styles.target}>
          {firstText(item.target, item.phone) || label}
        </SVText>
      </View>
      <View>
        <SVText align="left" style={styles.operationAmount}>
          {signedMoney(item).replace("-", "\u2212")}
        </SVText>
        <SVText type="label" color={color} align="left">
          {label}
        </SVText>
      </View>
    </View>
  );
}
