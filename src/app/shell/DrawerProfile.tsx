/*
 * Shows the user's picture or initials, name, phone and balance at the top of the drawer. The
 * whole card is one button, and the caller decides where it leads.
 */
import { View } from "react-native";
import { bidiLtr, getInitials } from "../../lib/display";
import { rialsText } from "../../lib/money";
import { Text } from "../../platform/Text";
import type { UserInfo } from "../../services/account/userInfo";
import { SVIcon, SVPressable, SVStoredImage, useSVTheme } from "../../ui";
import { useDrawerStyles } from "./drawerStyles";

interface DrawerProfileProps {
  /**
   * With null the card is still drawn: the name and the phone have fallback texts, and the avatar
   * takes the picture's place.
   */
  user: UserInfo | null;
  onPress: () => void;
}

export function DrawerProfile({ user, onPress }: DrawerProfileProps) {
  const styles = useDrawerStyles();
  const { colors } = useSVTheme();
  // `||` rather than `??`, so that an empty business name also falls through to the next one. For
  // a user with an empty `business_name`, no `businessName` and the name "Ali", this gives "Ali".
  const name = user?.business_name || user?.businessName || user?.name;
  return (
    <SVPressable style={styles.profile} onPress={onPress}>
      <View style={styles.profileRow}>
        {user?.profile_image ? (
          <SVStoredImage uri={user.profile_image} style={styles.picture} />
        ) : (
          <View style={styles.avatar}>
            <Text style={styles.initials} numberOfLines={1} adjustsFontSizeToFit>
              {getInitials(name)}
            </Text>
          </View>
        )}
        <View style={styles.names}>
          <Text style={styles.name} numberOfLines={1}>
            {name || "سارفو"}
          </Text>
          <Text style={styles.phone} numberOfLines={1}>
            {bidiLtr(user?.phone, "حساب Sarvo")}
          </Text>
        </View>
        <SVIcon name="chevron-back" size={16} color={colors.textMuted} />
      </View>
      <View style={styles.balanceRow}>
        <Text style={styles.balanceLabel}>الرصيد المتاح</Text>
        <Text style={styles.balance} numberOfLines={1} adjustsFontSizeToFit>
          {rialsText(user?.balance, 2)}
        </Text>
      </View>
    </SVPressable>
  );
}
