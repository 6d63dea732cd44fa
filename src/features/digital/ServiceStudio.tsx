import { StyleSheet, View } from "react-native";
import { makeStyles, SearchBox, SVFeatureHero, SVIcon, type SVIconName, SVText, useSVTheme } from "../../ui";

interface ServiceStudioHeaderProps {
  title: string;
  icon: SVIconName;
  /** The number of entries in the list. */
  count?: number | null;
  /** The noun after the number. */
  label?: string;
}

/** The heading card above the catalogue of a digital service. */
export function ServiceStudioHeader({ title, icon, count, label }: ServiceStudioHeaderProps) {
  const { colors } = useSVTheme();
  const styles = useStyles();
  const hasCount = count !== undefined && count !== null;
  return (
    <SVFeatureHero
      title={title}
      icon={<SVIcon name={icon} size={20} color={colors.primary} />}
      trailing={
        hasCount ? (
          <View style={styles.count}>
            <SVText color="primary" align="center" style={styles.number}>
              {count}
            </SVText>
            <SVText type="meta" color="textSecondary" align="center">
              {label}
            </SVText>
          </View>
        ) : null
      }
    />
  );
}

interface ServiceStudioSearchProps {
  value: string;
  onChangeText: (text: string) => void;
  placeholder: string;
}

/** The search field above a list of services. The caller filters the list. */
export function ServiceStudioSearch({ value, onChangeText, ...props }: ServiceStudioSearchProps) {
  return <SearchBox {...props} text={value} onChange={onChangeText} />;
}

const useStyles = makeStyles(({ colors, radius, space }) =>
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
