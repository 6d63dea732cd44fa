import { StyleSheet, View } from "react-native";
import {
  faded,
  getSVTheme,
  ON_FILL,
  row,
  SearchBox,
  SV_SPACE,
  SVIcon,
  SVPressable,
  SVScrollRow,
  SVSpinner,
  SVText,
  themedStyles,
  type SVIconName,
} from "../../../../ui";
import { filterCompositionPresets } from "../filterCompositionPresets";
import { isSameStyle, type CompositionStyleItem } from "../library/styleItem";
import type { CompositionLibraryView } from "../library/styleLibrary";
import type { SelectedStyle } from "../service/selectedStyle";

interface MusicPresetBrowserProps {
  isDarkMode: boolean;
  /** The styles of the current tab; null until they are loaded. */
  items: readonly CompositionStyleItem[] | null;
  /** Some of them could not be loaded. */
  isIncomplete?: boolean;
  query: string;
  onQuery: (query: string) => void;
  tab: CompositionLibraryView;
  onTab: (tab: CompositionLibraryView) => void;
  onSelect: (item: CompositionStyleItem, isSelected: boolean) => void;
  onFavorite: (item: CompositionStyleItem) => void;
  selected: SelectedStyle | null;
  onReset: () => void;
  onRefresh?: () => void;
  canReset: boolean;
  busy: boolean;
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

const VIEWS: readonly BrowserView[] = [
  { key: "all", label: "القوالب", empty: "لا توجد قوالب متاحة" },
  { key: "favorites", label: "المفضلة", icon: "star-outline", empty: "لم تضف قوالب للمفضلة بعد" },
  { key: "saved", label: "المحفوظات", empty: "لا توجد أنماط محفوظة بعد" },
];

/** Selects the style to start from: a template, a favourite or one of the user's own. */
export function MusicPresetBrowser({
  isDarkMode,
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
  const found = filterCompositionPresets(items, query);
  const isEmpty = items !== null && found.length === 0 && !busy && !loading && !isIncomplete;
  return (
    <View style={styles.browser}>
      <View style={styles.head}>
        <View role="tablist" style={styles.tabs}>
          {VIEWS.map((view) => (
            <ViewTab
              key={view.key}
              isDarkMode={isDarkMode}
              view={view}
              isSelected={view.key === tab}
              disabled={busy}
              onPress={() => onTab(view.key)}
            />
          ))}
        </View>
        {busy || loading ? (
          <SVSpinner label="جاري التحميل" size="small" color={getSVTheme(isDarkMode).colors.primary} />
        ) : null}
      </View>
      <SearchBox
        isDarkMode={isDarkMode}
        text={query}
        onChange={onQuery}
        label="البحث عن قالب"
        placeholder="ابحث عن قالب"
        maxLength={80}
        onFocus={onFieldFocus}
      >
        {!query && onRefresh ? (
          <BoxButton
            isDarkMode={isDarkMode}
            icon="refresh"
            label="تحديث القوالب"
            disabled={busy || loading}
            onPress={onRefresh}
          />
        ) : null}
        {canReset ? (
          <BoxButton
            isDarkMode={isDarkMode}
            icon="arrow-undo-outline"
            label="إعدادات التأليف الافتراضية"
            disabled={busy}
            onPress={onReset}
          />
        ) : null}
      </SearchBox>
      <SVScrollRow restarts contentStyle={styles.strip}>
        {found.map((item) => {
          const isSelected = selected !== null && isSameStyle(item, selected);
          return (
            <Capsule
              key={`${item.id} ${item.version}`}
              isDarkMode={isDarkMode}
              item={item}
              isSelected={isSelected}
              disabled={busy}
              onSelect={() => onSelect(item, isSelected)}
              onFavorite={() => onFavorite(item)}
            />
          );
        })}
        {isEmpty ? (
          <SVText isDarkMode={isDarkMode} color="textMuted" style={styles.empty}>
            {query.trim() ? "لا توجد نتائج" : VIEWS.find(({ key }) => key === tab)?.empty}
          </SVText>
        ) : null}
      </SVScrollRow>
    </View>
  );
}

interface ViewTabProps {
  isDarkMode: boolean;
  view: BrowserView;
  isSelected: boolean;
  disabled: boolean;
  onPress: () => void;
}

function ViewTab({ isDarkMode, view, isSelected, disabled, onPress }: ViewTabProps) {
  const look = stylesOf(isDarkMode);
  const color = isSelected ? "primary" : "textMuted";
  return (
    <SVPressable
      role="tab"
      aria-selected={isSelected}
      disabled={disabled}
      onPress={onPress}
      style={[look.tab, isSelected && look.current]}
    >
      {view.icon ? <SVIcon name={view.icon} size={15} color={getSVTheme(isDarkMode).colors[color]} /> : null}
      <SVText isDarkMode={isDarkMode} type="label" color={color}>
        {view.label}
      </SVText>
    </SVPressable>
  );
}

interface BoxButtonProps {
  isDarkMode: boolean;
  icon: SVIconName;
  label: string;
  disabled: boolean;
  onPress: () => void;
}

function BoxButton({ isDarkMode, icon, label, disabled, onPress }: BoxButtonProps) {
  return (
    <SVPressable
      aria-label={label}
      hitSlop={10}
      disabled={disabled}
      onPress={onPress}
      style={disabled && faded}
    >
      <SVIcon name={icon} size={20} color={getSVTheme(isDarkMode).colors.primary} />
    </SVPressable>
  );
}

interface CapsuleProps {
  isDarkMode: boolean;
  item: CompositionStyleItem;
  isSelected: boolean;
  disabled: boolean;
  onSelect: () => void;
  onFavorite: () => void;
}

function Capsule({ isDarkMode, item, isSelected, disabled, onSelect, onFavorite }: CapsuleProps) {
  const { label, favorite } = item;
  const look = stylesOf(isDarkMode);
  const { colors } = getSVTheme(isDarkMode);
  return (
    <View style={[look.capsule, isSelected && look.selected, disabled && faded]}>
      <SVPressable
        role="radio"
        aria-checked={isSelected}
        aria-label={label}
        disabled={disabled}
        onPress={onSelect}
        style={look.name}
      >
        <SVText isDarkMode={isDarkMode} numberOfLines={1} style={isSelected && look.onFill}>
          {label}
        </SVText>
      </SVPressable>
      <SVPressable
        aria-label={favorite ? `إزالة ${label} من المفضلة` : `إضافة ${label} إلى المفضلة`}
        disabled={disabled}
        onPress={onFavorite}
        style={look.star}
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

const styles = StyleSheet.create({
  browser: { gap: SV_SPACE[3] },
  head: { ...row, gap: SV_SPACE[2] },
  tabs: { ...row, flex: 1, flexWrap: "wrap", gap: SV_SPACE[4] },
  // The height that it has with a capsule in it.
  strip: { gap: SV_SPACE[2], minHeight: 46 },
  empty: { paddingVertical: SV_SPACE[3] },
});

const stylesOf = themedStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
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
