/*
 * Shows the styles of one tab as a row of capsules, with a search box above them. The parent holds
 * the tab, the query, the selection and the list. This component only filters `items` by the query
 * and reports presses. `busy` locks the controls that would change something, whereas `loading`
 * leaves the tabs and capsules usable and blocks just the refresh button. Both show the spinner.
 */
import { StyleSheet, View } from "react-native";
import {
  faded,
  makeStyles,
  ON_FILL,
  row,
  SearchBox,
  SVIcon,
  SVPressable,
  SVScrollRow,
  SVSpinner,
  SVText,
  useSVTheme,
  type SVIconName,
} from "../../../../ui";
import { filterCompositionPresets } from "../filterCompositionPresets";
import { isSameStyle, type CompositionStyleItem } from "../library/styleItem";
import type { CompositionLibraryView } from "../library/styleLibrary";
import type { SelectedStyle } from "../service/selectedStyle";

interface MusicPresetBrowserProps {
  /** The styles of the current tab; null until they are loaded. */
  items: readonly CompositionStyleItem[] | null;
  /** Some of them could not be loaded. */
  isIncomplete?: boolean;
  /**
   * The search text, as typed. While it isn't empty, the refresh button is hidden.
   */
  query: string;
  onQuery: (query: string) => void;
  tab: CompositionLibraryView;
  onTab: (tab: CompositionLibraryView) => void;
  /**
   * `isSelected` is the state before the press, so true means that the user pressed the style that
   * is already selected.
   */
  onSelect: (item: CompositionStyleItem, isSelected: boolean) => void;
  onFavorite: (item: CompositionStyleItem) => void;
  /**
   * Null if no style is selected; then no capsule is marked.
   */
  selected: SelectedStyle | null;
  onReset: () => void;
  /**
   * Without this callback there is no refresh button.
   */
  onRefresh?: () => void;
  /**
   * Decides whether the reset button is shown at all; `busy` merely disables it.
   */
  canReset: boolean;
  /**
   * Disables the tabs, the capsules and both buttons in the search box, but not the search text.
   */
  busy: boolean;
  /**
   * The styles are being fetched. What is already listed can still be selected.
   */
  loading: boolean;
  onFieldFocus: () => void;
}

interface BrowserView {
  key: CompositionLibraryView;
  label: string;
  icon?: SVIconName;
  /** Shown if the tab is empty. */
  empty: string;
}

/**
 * The order here is the order of the tabs on the screen. Each `key` is also the value that `onTab`
 * reports.
 */
const VIEWS: readonly BrowserView[] = [
  { key: "all", label: "القوالب", empty: "لا توجد قوالب متاحة" },
  { key: "favorites", label: "المفضلة", icon: "star-outline", empty: "لم تضف قوالب للمفضلة بعد" },
  { key: "saved", label: "المحفوظات", empty: "لا توجد أنماط محفوظة بعد" },
];

/** Selects the style to start from: a template, a favourite or one of the user's own. */
export function MusicPresetBrowser({
  items,
  isIncomplete = false,
  query,
  onQuery,
  tab,
  onTab,
  onSelect,
  onFavorite,
  selected,
  onReset,
  onRefresh,
  canReset,
  busy,
  loading,
  onFieldFocus,
}: MusicPresetBrowserProps) {
  const styles = useStyles();
  const { colors } = useSVTheme();
  // `items` may still be null here, so the filter has to accept null and return a list.
  const found = filterCompositionPresets(items, query);
  // An empty row alone doesn't prove that there are no styles. The message waits until they are
  // loaded, nothing is running and none are known to be missing. For example, `items` of [] with
  // `loading` true shows only the spinner, and [] with `isIncomplete` true shows no message
  // either.
  const isEmpty = items !== null && found.length === 0 && !busy && !loading && !isIncomplete;
  return (
    <View style={styles.browser}>
      <View style={styles.head}>
        <View role="tablist" style={styles.tabs}>
          {VIEWS.map((view) => (
            <ViewTab
              key={view.key}
              view={view}
              isSelected={view.key === tab}
              disabled={busy}
              onPress={() => onTab(view.key)}
            />
          ))}
        </View>
        {busy || loading ? <SVSpinner label="جاري التحميل" size="small" color={colors.primary} /> : null}
      </View>
      <SearchBox
        text={query}
        onChange={onQuery}
        label="البحث عن قالب"
        placeholder="ابحث عن قالب"
        maxLength={80}
        onFocus={onFieldFocus}
      >
        {!query && onRefresh ? (
          <BoxButton icon="refresh" label="تحديث القوالب" disabled={busy || loading} onPress={onRefresh} />
        ) : null}
        {canReset ? (
          <BoxButton
            icon="arrow-undo-outline"
            label="إعدادات التأليف الافتراضية"
            disabled={busy}
            onPress={onReset}
          />
        ) : null}
      </SearchBox>
      <SVScrollRow restarts contentStyle={styles.strip}>
        {found.map((item) => {
          // Compared by `isSameStyle` and not by reference, as the selection is an object of
          // another type than the listed item. The same flag marks the capsule and is passed to
          // `onSelect`. The key joins id and version, so two versions of one style can stand side
          // by side.
          const isSelected = selected !== null && isSameStyle(item, selected);
          return (
            <Capsule
              key={`${item.id} ${item.version}`}
              item={item}
              isSelected={isSelected}
              disabled={busy}
              onSelect={() => onSelect(item, isSelected)}
              onFavorite={() => onFavorite(item)}
            />
          );
        })}
        {isEmpty ? (
          <SVText color="textMuted" style={styles.empty}>
            {query.trim() ? "لا توجد نتائج" : VIEWS.find(({ key }) => key === tab)?.empty}
          </SVText>
        ) : null}
      </SVScrollRow>
    </View>
  );
}

interface ViewTabProps {
  view: BrowserView;
  isSelected: boolean;
  disabled: boolean;
  onPress: () => void;
}

function ViewTab({ view, isSelected, disabled, onPress }: ViewTabProps) {
  const { colors } = useSVTheme();
  const styles = useStyles();
  // A name of a theme colour, not a colour value: the text takes the name, while the icon needs it
  // looked up in `colors`.
  const color = isSelected ? "primary" : "textMuted";
  return (
    <SVPressable
      role="tab"
      aria-selected={isSelected}
      disabled={disabled}
      onPress={onPress}
      style={[styles.tab, isSelected && styles.current]}
    >
      {view.icon ? <SVIcon name={view.icon} size={15} color={colors[color]} /> : null}
      <SVText type="label" color={color}>
        {view.label}
      </SVText>
    </SVPressable>
  );
}

interface BoxButtonProps {
  icon: SVIconName;
  label: string;
  disabled: boolean;
  onPress: () => void;
}

/**
 * The icon measures 20, and `hitSlop` adds 10 on each side, which gives about 40 by 40 to press
 * without making the search box taller. The label is needed because the button shows no text.
 */
function BoxButton({ icon, label, disabled, onPress }: BoxButtonProps) {
  const { colors } = useSVTheme();
  return (
    <SVPressable
      aria-label={label}
      hitSlop={10}
      disabled={disabled}
      onPress={onPress}
      style={disabled && faded}
    >
      <SVIcon name={icon} size={20} color={colors.primary} />
    </SVPressable>
  );
}

interface CapsuleProps {
  item: CompositionStyleItem;
  isSelected: boolean;
  disabled: boolean;
  onSelect: () => void;
  onFavorite: () => void;
}

/**
 * The name and the star are two pressables side by side, not one inside the other, so that marking
 * a favourite doesn't also select the style. The star's colour depends on the selection first: on
 * a filled capsule it is `ON_FILL` whether or not the style is a favourite, and then only the
 * filled or outlined shape tells the two apart.
 */
function Capsule({ item, isSelected, disabled, onSelect, onFavorite }: CapsuleProps) {
  const { label, favorite } = item;
  const styles = useStyles();
  const { colors } = useSVTheme();
  return (
    <View style={[styles.capsule, isSelected && styles.selected, disabled && faded]}>
      <SVPressable
        role="radio"
        aria-checked={isSelected}
        aria-label={label}
        disabled={disabled}
        onPress={onSelect}
        style={styles.name}
      >
        <SVText numberOfLines={1} style={isSelected && styles.onFill}>
          {label}
        </SVText>
      </SVPressable>
      <SVPressable
        aria-label={favorite ? `إزالة ${label} من المفضلة` : `إضافة ${label} إلى المفضلة`}
        disabled={disabled}
        onPress={onFavorite}
        style={styles.star}
      >
        <SVIcon
          name={favorite ? "star" : "star-outline"}
          size={18}
          color={isSelected ? ON_FILL : favorite ? colors.warning : colors.textMuted}
        />
      </SVPressable>
    </View>
  );
}

/**
 * Every tab has a bottom border of 2, transparent unless the tab is current, so selecting one
 * doesn't move the row. The same holds for the capsules, whose border only changes its colour.
 */
const useStyles = makeStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    browser: { gap: space[3] },
    head: { ...row, gap: space[2] },
    tabs: { ...row, flex: 1, flexWrap: "wrap", gap: space[4] },
    // The height that it has with a capsule in it.
    strip: { gap: space[2], minHeight: 46 },
    empty: { paddingVertical: space[3] },
    tab: {
      ...row,
      gap: space[1],
      minHeight: size.touch,
      borderBottomWidth: 2,
      borderBottomColor: "transparent",
    },
    current: { borderBottomColor: colors.primary },
    capsule: {
      ...row,
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.pill,
      backgroundColor: colors.surfaceInteractive,
    },
    selected: { borderColor: colors.primary, backgroundColor: colors.primary },
    name: { maxWidth: 200, minHeight: size.touch, justifyContent: "center", paddingRight: space[4] },
    onFill: { color: ON_FILL },
    star: { width: 40, minHeight: size.touch, alignItems: "center", justifyContent: "center" },
  }),
);
