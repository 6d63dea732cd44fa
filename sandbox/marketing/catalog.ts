/** Thousands of marketing services, as a real reseller has them. Most are variants of a few. */

export interface MarketingService {
  id: number;
  name: string;
  description: string;
  min: number;
  max: number;
  pricePer1000YER: number;
  refill: boolean;
  cancel: boolean;
}

const PLATFORMS = [
  { name: "انستجرام", slug: "instagram" },
  { name: "فيسبوك", slug: "facebook" },
  { name: "تيك توك", slug: "tiktok" },
  { name: "يوتيوب", slug: "youtube" },
  { name: "تليجرام", slug: "telegram" },
  { name: "سناب شات", slug: "snapchat" },
  { name: "إكس / تويتر", slug: "twitter" },
  { name: "واتساب", slug: "whatsapp" },
  { name: "بودكاست", slug: "podcast" },
  { name: "مواقع ومتاجر", slug: "websites" },
];

const KINDS = [
  { name: "متابعين", price: 1450 },
  { name: "إعجابات", price: 380 },
  { name: "مشاهدات", price: 95 },
  { name: "تعليقات", price: 4200 },
  { name: "مشاركات", price: 760 },
  { name: "حفظ المنشور", price: 310 },
  { name: "زيارات الملف", price: 140 },
  { name: "مشاهدات القصة", price: 120 },
  { name: "تصويت", price: 980 },
  { name: "مشاهدات البث المباشر", price: 2300 },
];

const AUDIENCES = ["عرب", "يمنيين", "خليجيين", "من مصر", "من كل العالم", "إناث عرب"];

/**
 * `factor` scales a kind's base price: 1450 becomes 870 at 0.6 and 3480 at 2.4.
 */
const GRADES = [
  { name: "اقتصادي", factor: 0.6, refill: false, cancel: false },
  { name: "سريع", factor: 0.9, refill: false, cancel: true },
  { name: "جودة عالية", factor: 1.3, refill: true, cancel: true },
  { name: "ضمان 30 يوم", factor: 1.6, refill: true, cancel: false },
  { name: "ضمان سنة", factor: 2.4, refill: true, cancel: true },
];

/**
 * Each platform gets a block of 1000 ids, from 1000 for the first to 10000 for the last. Its 10
 * kinds × 6 audiences × 5 grades fill 300 of them; more than 1000 would run into the next block.
 * The lists must stay above this line, as `servicesOf` reads them while it runs.
 */
export const MARKETING_CATALOG = PLATFORMS.map((platform, index) => ({
  id: index + 1,
  ...platform,
  icon: "",
  services: servicesOf(platform.name, (index + 1) * 1000),
}));

/**
 * Keyed by id, so of two services with the same id only the later one could be found.
 */
const services = new Map(
  MARKETING_CATALOG.flatMap((category) => category.services).map((service) => [service.id, service]),
);

export const findMarketingService = (id: number) => services.get(id);

function servicesOf(platform: string, firstId: number): MarketingService[] {
  // Grades change fastest, then audiences, then kinds. Id 1037 is kind 1, audience 1 and grade 2,
  // counted from 0, as 37 = 30 + 5 + 2. Inserting an entry in the middle of a list therefore
  // shifts the ids of later services.
  const variants = KINDS.flatMap((kind) =>
    AUDIENCES.flatMap((audience) => GRADES.map((grade) => ({ kind, audience, grade }))),
  );
  return variants.map(({ kind, audience, grade }, index) => ({
    id: firstId + index,
    name: `${kind.name} ${platform} ${audience} - ${grade.name}`,
    description: `يبدأ خلال ساعة تقريبًا. ${grade.refill ? "يعوَّض النقص خلال مدة الضمان." : "بلا تعويض للنقص."}`,
    min: 100,
    max: 50_000,
    pricePer1000YER: Math.round(kind.price * grade.factor),
    refill: grade.refill,
    cancel: grade.cancel,
  }));
}
