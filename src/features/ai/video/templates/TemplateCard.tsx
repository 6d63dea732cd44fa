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
  isDarkMode: boolean;
  template: AiVideoTemplate;
  onPreview: () => void;
  onUse: () => void;
}

export function TemplateCard({ isDarkMode, template, onPreview, onUse }: TemplateCardProps) {
  const duration = getTemplateDuration(template);
  const price = wholeMoney(getTemplatePriceValue(template), "ريال");
  return (
    <SVSurface isDarkMode={isDarkMode} bordered style={styles.card}>
      <TemplatePicture isDarkMode={isDarkMode} template={template} onPreview={onPreview} />
      <SVText isDarkMode={isDarkMode} type="section" numberOfLines={2}>
        {getTemplateTitle(template)}
      </SVText>
      <SVText isDarkMode={isDarkMode} color="textSecondary" numberOfLines={2}>
        {getTemplateDescription(template)}
      </SVText>
      <View style={styles.labels}>
        {duration ? <SVBadge isDarkMode={isDarkMode} label={duration} /> : null}
        <SVBadge isDarkMode={isDarkMode} label={getTemplateImageText(template)} />
      </View>
      <View style={styles.foot}>
        <SVText isDarkMode={isDarkMode} color={price ? "text" : "danger"} style={styles.price}>
          {price || "التسعير غير متاح"}
        </SVText>
        <SVButton isDarkMode={isDarkMode} title="استخدام القالب" compact onPress={onUse} />
      </View>
    </SVSurface>
  );
}

const styles = StyleSheet.create({
  card: { gap: SV_SPACE[2], padding: SV_SPACE[3] },
  labels: { ...row, flexWrap: "wrap", gap: SV_SPACE[2] },
  foot: { ...row, gap: SV_SPACE[3] },
  price: { flex: 1, fontWeight: "900" },
});
