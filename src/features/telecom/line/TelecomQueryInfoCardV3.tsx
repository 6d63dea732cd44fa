/*
 * Draws the state of a line query as a waiting row, an error notice, a summary card or nothing.
 * The card's wording and choice of figures come from summarizeLine, so the components here only
 * lay out a main figure, a badge and a row of chips. Badge and chips share one small pill
 * component, and a text's own characters decide its reading direction.
 */
import { StyleSheet, View } from "react-native";
import {
  makeStyles,
  row,
  SVIcon,
  SVLiveRegion,
  SVNotice,
  SVReadTogether,
  SVScrollRow,
  SVSpinner,
  SVSurface,
  SVText,
  type SVTone,
  toneColors,
  useSVTheme,
} from "../../../ui";
import { summarizeLine, type LineFact } from "./lineSummary";
import type { TelecomQueryInfo } from "./queryInfo";

/** The result of the line query for the number above. */
export function TelecomQueryInfoCardV3({ queryInfo }: { queryInfo: TelecomQueryInfo | null }) {
  // A null queryInfo gives undefined here and ends in the default branch, just like an idle query,
  // so neither takes up space.
  switch (queryInfo?.state) {
    case "loading":
      return <QueryUnderWay />;
    case "error":
      return (
        <SVNotice
          tone="danger"
          icon="cloud-offline-outline"
          title="تعذر جلب معلومات الخط"
          text="يمكنك إعادة الاستعلام من زر البحث بجانب الرقم."
        />
      );
    case "success":
      // A successful query without data shows nothing. The check also narrows the data, which lets
      // the card below take a line that can't be null.
      return queryInfo.data ? <QueriedLine queryInfo={queryInfo} line={queryInfo.data} /> : null;
    default:
      return null;
  }
}

/**
 * The text sits in a live region apart from the spinner and takes the width that the spinner
 * leaves.
 */
function QueryUnderWay() {
  const { colors } = useSVTheme();
  const styles = useStyles();
  return (
    <SVSurface bordered style={styles.waiting}>
      <SVSpinner color={colors.primary} />
      <SVLiveRegion style={styles.fill}>
        <SVText style={styles.strong}>قراءة معلومات الخط</SVText>
        <SVText type="label" color="textMuted">
          الطلب أُرسل فعليًا وننتظر رد المزود
        </SVText>
      </SVLiveRegion>
    </SVSurface>
  );
}

interface QueriedLineProps {
  queryInfo: TelecomQueryInfo;
  line: NonNullable<TelecomQueryInfo["data"]>;
}

function QueriedLine({ queryInfo, line }: QueriedLineProps) {
  const styles = useStyles();
  // Only the badge carries a tone of its own, such as danger for a loan. The chips are all drawn
  // neutral.
  const { label, value, unit, badge, chips } = summarizeLine(line, queryInfo);
  // The unit and the chip row are left out when empty. The index is part of a chip's key because
  // two chips may have the same text.
  return (
    <SVSurface bordered style={styles.card}>
      <View style={styles.head}>
        <SVReadTogether style={styles.fill}>
          <SVText type="label" color="textMuted">
            {label}
          </SVText>
          <View style={styles.figure}>
            <SVText type="title" ltr={readsLeftToRight(value)} style={styles.value}>
              {value}
            </SVText>
            {unit ? <SVText color="textSecondary">{unit}</SVText> : null}
          </View>
        </SVReadTogether>
        <Fact fact={badge} tone={badge.tone} />
      </View>
      {chips.length > 0 ? (
        <SVScrollRow contentStyle={styles.chips}>
          {chips.map((chip, index) => (
            <Fact key={`${index}:${chip.text}`} fact={chip} tone="neutral" />
          ))}
        </SVScrollRow>
      ) : null}
    </SVSurface>
  );
}

/**
 * A pill on the soft shade of its tone, with icon and text in the strong shade. The text is cut to
 * one line.
 */
function Fact({ fact, tone }: { fact: LineFact; tone: SVTone }) {
  const styles = useStyles();
  const { strong, soft } = toneColors(tone, useSVTheme().colors);
  return (
    <View style={[styles.fact, { backgroundColor: soft }]}>
      <SVIcon name={fact.icon} size={14} color={strong} />
      <SVText type="label" numberOfLines={1} ltr={readsLeftToRight(fact.text)} style={{ color: strong }}>
        {fact.text}
      </SVText>
    </View>
  );
}

/** Keeps dates and sizes such as "12.5 GB" in their order. */
function readsLeftToRight(content: string): boolean {
  // One character from the Arabic block is enough to give false: "12.5 GB" gives true, "1,500 ر.ي"
  // gives false. Arabic-Indic digits belong to that block too.
  return !/[\u0600-\u06FF]/.test(content);
}

/**
 * A long value may shrink beside its unit, whereas a pill never shrinks, so the chip row scrolls
 * instead of squeezing its chips.
 */
const useStyles = makeStyles(({ radius, space }) =>
  StyleSheet.create({
    waiting: { ...row, gap: space[3], padding: space[4] },
    card: { padding: space[3], gap: space[2] },
    head: { ...row, gap: space[3] },
    fill: { flex: 1 },
    figure: { ...row, alignItems: "baseline", gap: space[1] },
    value: { flexShrink: 1 },
    strong: { fontWeight: "800" },
    chips: { gap: space[2] },
    fact: {
      ...row,
      flexShrink: 0,
      gap: space[1],
      paddingHorizontal: space[3],
      paddingVertical: space[1],
      borderRadius: radius.pill,
    },
  }),
);
