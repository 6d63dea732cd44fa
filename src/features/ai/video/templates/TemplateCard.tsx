/*
 * Draws one template of the catalogue with its picture, texts, labels and price. It holds no
 * state: a press on the picture or the button goes to the caller through the two callbacks.
 */
import { StyleSheet, View } from "react-native";
import { row, SV_SPACE, SVBadge, SVButton, SVSurface, SVText } from "../../../../ui";
import { wholeMoney } from "../../shared/wholeMoney";
import {
  getTemplateDescription,
  getTemplateDuration,
  getTemplateImageText,
  getTemplatePriceValue,
  getTemplateTitle,
  type AiVideoTemplate,
} from "../catalog/templates";
import { TemplatePicture } from "./TemplatePicture";

interface TemplateCardProps {
  template: AiVideoTemplate;
  onPreview: () => void;
  onUse: () => void;
}

export function TemplateCard({ template, onPreview, onUse }: TemplateCardProps) {
  // An empty duration leaves its badge out, while the badge for the pictures is always there.
  const duration = getTemplateDuration(template);
  // An empty text counts as no price and shows the notice in the danger colour. The button still
  // works then; the order itself is refused later by the validation of the request.
  const price = wholeMoney(getTemplatePriceValue(template), "ريال");
  return (
    <SVSurface bordered style={styles.card}>
      <TemplatePicture template={template} onPreview={onPreview} />
      <SVText type="section" numberOfLines={2}>
        {getTemplateTitle(template)}
      </SVText>
      <SVText color="textSecondary" numberOfLines={2}>
        {getTemplateDescription(template)}
      </SVText>
      <View style={styles.labels}>
        {duration ? <SVBadge label={duration} /> : null}
        <SVBadge label={getTemplateImageText(template)} />
      </View>
      <View style={styles.foot}>
        <SVText color={price ? "text" : "danger"} style={styles.price}>
          {price || "التسعير غير متاح"}
        </SVText>
        <SVButton title="استخدام القالب" compact onPress={onUse} />
      </View>
    </SVSurface>
  );
}

/**
 * The price takes the free width, which pushes the button to the end of the row.
 */
const styles = StyleSheet.create({
  card: { gap: SV_SPACE[2], padding: SV_SPACE[3] },
  labels: { ...row, flexWrap: "wrap", gap: SV_SPACE[2] },
  foot: { ...row, gap: SV_SPACE[3] },
  price: { flex: 1, fontWeight: "900" },
});
