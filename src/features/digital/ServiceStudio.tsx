import { StyleSheet, View } from "react-native";
import {
  getSVTheme,
  SearchBox,
  SVFeatureHero,
  SVIcon,
  type SVIconName,
  SVText,
  themedStyles,
} from "../../ui";

interface ServiceStudioHeaderProps {
  isDarkMode: boolean;
  title: string;
  icon: SVIconName;
  /** The number of entries in the list. */
  count?: number | null;
  /** The noun after the number. */
  label?: string;
}

/** The heading card above the catalogue of a digital service. */
export function ServiceStudioHeader({ isDarkMode, title, icon, count, label }: ServiceStudioHeaderProps) {
  const styles = stylesOf(isDarkMode);
  const hasCount = count !== undefined && count !== null;
  return (
    <SVFeatureHero
      isDarkMode={isDarkMode}
      title={title}
      icon={<SVIcon name={icon} size={20} color={getSVTheme(isDarkMode).colors.primary} />}
      trailing={
        hasCount ? (
          <View style={styles.count}>
            <SVText isDarkMode={isDarkMode} color="primary" align="center" style={styles.number}>
              {count}
            </SVText>
            <SVText isDarkMode={isDarkMode} type="meta" color="textSecondary" align="center">
              {label}
            </SVText>
          </View>
        ) : null
      }
    />
  );
}

interface ServiceStudioSearchProps {
  isDarkMode: boolean;
  value: string;
  onChangeText: (text: string) => void;
  placeholder: string;
}

/** The search field above a list of services. The caller filters the list. */
export function ServiceStudioSearch({ value, onChangeText, ...props }: ServiceStudioSearchProps) {
  return <SearchBox {...props} text={value} onChange={onChangeText} />;
}

const stylesOf = themedStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    count: {
      minWidth: 52,
      paddingHorizontal: space[2],
      paddingVertical: space[1],
      borderRadius: radius.sm,
      backgroundColor: colors.primarySoft,
    },
    number: { fontWeight: "900" },
  }),
);
