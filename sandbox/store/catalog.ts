import { readdirSync } from "node:fs";
import { join } from "node:path";

interface CustomField {
  key: string;
  label_ar: string;
  placeholder_ar?: string;
  is_required: boolean;
  sort_order: number;
}

export interface StoreProduct {
  id: string;
  name: string;
  descriptionAr: string;
  category: { id: string };
  customFields: CustomField[];
}

type Product = readonly [name: string, price: number];

const EMAIL: CustomField = {
  key: "email",
  label_ar: "البريد الإلكتروني للعميل",
  is_required: true,
  sort_order: 1,
};
const NAME: CustomField = {
  key: "customer",
  label_ar: "اسم العميل",
  placeholder_ar: "كما يظهر في الاشتراك",
  is_required: false,
  sort_order: 2,
};
const PHONE: CustomField = {
  key: "phone",
  label_ar: "رقم هاتف العميل",
  is_required: true,
  sort_order: 1,
};

const CODE = "يصلك الرمز هنا فور إتمام الشراء. يُستخدم مرة واحدة ولا يُستبدل بعد تسليمه.";
const INVITATION = "تصل الدعوة إلى البريد الإلكتروني للعميل خلال دقائق، ويقبلها العميل من هاتفه.";

const COUNTRIES = [
  ..."السعودية مصر الإمارات عُمان قطر الكويت البحرين الأردن العراق لبنان المغرب تونس الجزائر".split(" "),
  ..."تركيا الهند الصين ماليزيا إندونيسيا تايلاند اليابان كوريا سنغافورة".split(" "),
  ..."ألمانيا فرنسا إسبانيا إيطاليا بريطانيا هولندا السويد النرويج".split(" "),
  ..."أمريكا كندا البرازيل المكسيك كينيا إثيوبيا جيبوتي".split(" "),
];
const TRAVEL_PACKAGES = [1, 3, 5, 10, 20];

const CATEGORIES = [
  { id: "gift-cards", name: "بطاقات الهدايا" },
  { id: "entertainment", name: "أفلام وموسيقى" },
  { id: "design", name: "تصميم ومونتاج" },
  { id: "security", name: "برامج الحماية" },
  { id: "learning", name: "دورات وتعلم اللغات" },
  { id: "travel", name: "إنترنت المسافرين" },
];

/** Each category has one picture in its folder on the content server. */
export const storeCategories = (origin: string) =>
  CATEGORIES.map((category) => {
    const folder = `digital-catalog/ozmostore/${category.id}`;
    const [picture] = readdirSync(join(__dirname, "../content", folder));
    return { ...category, artworkUrl: `${origin}/${folder}/${picture}` };
  });

const prices = new Map<string, number>();

export const STORE_PRODUCTS: StoreProduct[] = [
  ...products(
    "gift-cards",
    CODE,
    [],
    [
      ["بطاقة هدايا 5 دولار", 2750],
      ["بطاقة هدايا 10 دولار", 5450],
      ["بطاقة هدايا 25 دولار", 13_600],
      ["بطاقة هدايا 50 دولار", 27_100],
      ["بطاقة ألعاب 10 دولار", 5500],
      ["بطاقة ألعاب 20 دولار", 10_950],
    ],
  ),
  ...products(
    "entertainment",
    INVITATION,
    [EMAIL, NAME],
    [
      ["اشتراك أفلام ومسلسلات - شهر", 3900],
      ["اشتراك أفلام ومسلسلات - سنة", 38_500],
      ["اشتراك موسيقى بدون إعلانات - شهر", 2600],
      ["اشتراك موسيقى عائلي لستة أشخاص - ثلاثة أشهر", 9900],
    ],
  ),
  ...products(
    "design",
    INVITATION,
    [EMAIL],
    [
      ["برنامج تصميم احترافي - شهر", 2200],
      ["برنامج تصميم احترافي - سنة", 14_500],
      ["برنامج مونتاج الفيديو - شهر", 3100],
    ],
  ),
  ...products(
    "security",
    CODE,
    [],
    [
      ["مضاد فيروسات لجهاز واحد - سنة", 6200],
      ["مضاد فيروسات لثلاثة أجهزة - سنة", 9800],
    ],
  ),
  ...products(
    "learning",
    "يتواصل المعلم مع العميل على رقم هاتفه.",
    [PHONE, { ...NAME, placeholder_ar: "" }],
    [
      ["دورة اللغة الإنجليزية للمبتدئين", 7500],
      ["دورة الحاسوب المكتبي", 6900],
    ],
  ),
  ...products(
    "travel",
    CODE,
    [],
    COUNTRIES.flatMap((country) =>
      TRAVEL_PACKAGES.map((size): Product => [`شريحة إلكترونية ${country} - ${size} جيجا`, 900 + size * 850]),
    ),
  ),
];

export const storePriceOf = ({ id }: StoreProduct): number => prices.get(id) ?? 0;

function products(
  categoryId: string,
  descriptionAr: string,
  customFields: CustomField[],
  entries: readonly Product[],
): StoreProduct[] {
  return entries.map(([name, price], index) => {
    const id = `${categoryId}-${index + 1}`;
    prices.set(id, price);
    return { id, name, descriptionAr, category: { id: categoryId }, customFields };
  });
}
