/*
 * Shows the account's picture or initials, its display name and whether it is active, with
 * controls to change or delete the picture. The work on pictures is done by useProfileImage, which
 * updates the user through setUserInfo, so a new picture arrives here as a changed user prop. One
 * busy flag covers picking and deleting, and holds back the controls while either runs.
 */
import { StyleSheet, View } from "react-native";
import type { AppContextValue } from "../../../frame/AppContext";
import type { UserInfo } from "../../../services/account/userInfo";
import {
  makeStyles,
  nameText,
  ON_FILL,
  row,
  SVButton,
  SVIcon,
  SVPressable,
  SVSpinner,
  SVStoredImage,
  SVSurface,
  SVText,
  useSVTheme,
} from "../../../ui";
import { displayName, initialsOf } from "./accountFacts";
import { useProfileImage } from "./useProfileImage";

interface IdentityCardProps {
  /**
   * With null the card still renders: the fallback name, its initials and the status of an
   * inactive account.
   */
  user: UserInfo | null;
  /**
   * Not called here. It is handed to useProfileImage, which writes the new picture into the shared
   * user.
   */
  setUserInfo: AppContextValue["setUserInfo"];
}

/** Who is signed in, with the picture's controls. */
export function IdentityCard({ user, setUserInfo }: IdentityCardProps) {
  // Both the picture and the button below it call pickImage, so both depend on the same busy flag.
  const { busy, pickImage, clearImage } = useProfileImage(user, setUserInfo);
  const { colors } = useSVTheme();
  const styles = useStyles();
  // displayName falls back to a fixed name, so this isn't empty. It also feeds initialsOf, which
  // takes the first letter of at most two words: "Blue Sea Shop" gives "BS".
  const name = displayName(user);
  // Needs exactly "active". Any other status, and a missing one, is shown as under review.
  const isActive = user?.status === "active";
  return (
    <SVSurface bordered style={styles.card}>
      <View style={styles.identity}>
        <SVPressable
          aria-label="تغيير الصورة الشخصية"
          disabled={busy}
          onPress={pickImage}
          style={styles.picture}
        >
          {user?.profile_image ? (
            <SVStoredImage uri={user.profile_image} style={styles.image} />
          ) : (
            <SVText type="hero" color="primary" align="center">
              {initialsOf(name)}
            </SVText>
          )}
          {busy && (
            <View style={styles.busy}>
              <SVSpinner color={ON_FILL} />
            </View>
          )}
        </SVPressable>
        <View style={styles.texts}>
          <SVText type="title" numberOfLines={2} style={nameText}>
            {name}
          </SVText>
          <View style={styles.status}>
            <SVIcon
              name={isActive ? "checkmark-circle" : "time-outline"}
              size={16}
              color={isActive ? colors.success : colors.warning}
            />
            <SVText type="label" color="textSecondary">
              {isActive ? "حساب نشط" : "قيد المراجعة"}
            </SVText>
          </View>
        </View>
      </View>
      <View style={styles.actions}>
        <SVButton
          variant="secondary"
          compact
          title="تغيير الصورة"
          loading={busy}
          onPress={pickImage}
          style={styles.action}
        />
        {user?.profile_image ? (
          <SVButton
            variant="ghost"
            compact
            title="حذف الصورة"
            disabled={busy}
            onPress={clearImage}
            style={styles.action}
          />
        ) : null}
      </View>
    </SVSurface>
  );
}

/**
 * The picture's frame and the image are both 78 by 78, so change the sizes together. The frame's
 * hidden overflow cuts the square image and the busy layer to the rounded corners, and the busy
 * layer fills the frame on top of the picture.
 */
const useStyles = makeStyles(({ colors, space, radius }) =>
  StyleSheet.create({
    card: { padding: space[4], gap: space[4] },
    identity: { ...row, gap: space[4] },
    picture: {
      width: 78,
      height: 78,
      borderRadius: radius.xl,
      overflow: "hidden",
      alignItems: "center",
      justifyContent: "center",
      backgroundColor: colors.primarySoft,
    },
    image: { width: 78, height: 78 },
    busy: {
      ...StyleSheet.absoluteFill,
      alignItems: "center",
      justifyContent: "center",
      backgroundColor: colors.overlay,
    },
    texts: { flex: 1, gap: space[1] },
    status: { ...row, gap: space[1] },
    actions: { ...row, gap: space[2] },
    action: { flex: 1 },
  }),
);
