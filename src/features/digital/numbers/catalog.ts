/** The services that numbers are sold for, with their countries. The server sets the prices. */

type CountryEntry = readonly [id: string, name: string];

/** A flag emoji is the two letters of its country as regional indicator symbols. */
const flagOf = (id: string) =>
  String.fromCodePoint(...[...id].map((letter) => letter.charCodeAt(0) - 0x61 + 0x1f1e6));

/**
 * Gives all entries the same group and derives each flag from the id, which therefore has to be
 * two lowercase ASCII letters. For "ye", "y" is 24 letters after "a", which gives 0x1F1FE, and "e"
 * is 4 after it, which gives 0x1F1EA. An uppercase letter would land 32 code points lower, outside
 * the indicator symbols.
 */
const listed = (group: "arab" | "recommended", entries: readonly CountryEntry[]) =>
  entries.map(([id, name]) => ({ id, name, flag: flagOf(id), group }));

/**
 * The list for services that don't bring their own. `groupCountries` keeps the order within a
 * group but puts "recommended" before "arab", so only the order inside each group matters here.
 */
const COUNTRIES = [
  ...listed("arab", [
    ["ye", "اليمن"],
    ["eg", "مصر"],
    ["ma", "المغرب"],
    ["qa", "قطر"],
    ["kw", "الكويت"],
    ["om", "عمان"],
    ["iq", "العراق"],
    ["jo", "الأردن"],
    ["lb", "لبنان"],
    ["tn", "تونس"],
    ["dz", "الجزائر"],
    ["mr", "موريتانيا"],
    ["so", "الصومال"],
    ["dj", "جيبوتي"],
    ["km", "جزر القمر"],
  ]),
  ...listed("recommended", [
    ["us", "أمريكا"],
    ["gb", "بريطانيا"],
    ["nl", "هولندا"],
    ["de", "ألمانيا"],
    ["fr", "فرنسا"],
    ["es", "إسبانيا"],
    ["it", "إيطاليا"],
    ["tr", "تركيا"],
    ["in", "الهند"],
    ["id", "إندونيسيا"],
    ["ph", "الفلبين"],
    ["br", "البرازيل"],
    ["mx", "المكسيك"],
    ["gr", "اليونان"],
    ["pl", "بولندا"],
    ["ro", "رومانيا"],
    ["co", "كولومبيا"],
    ["vn", "فيتنام"],
    ["ar", "الأرجنتين"],
  ]),
];

/** The supplier of these numbers has its own countries and names for them. */
const WHATSAPP_COUNTRIES = [
  ...listed("recommended", [
    ["gh", "غانا"],
    ["us", "الولايات المتحدة"],
    ["id", "إندونيسيا"],
    ["ph", "الفلبين"],
    ["ca", "كندا"],
    ["ml", "مالي"],
    ["vn", "فيتنام"],
    ["in", "الهند"],
    ["kh", "كمبوديا"],
    ["gn", "غينيا"],
    ["gb", "بريطانيا"],
  ]),
  ...listed("arab", [
    ["eg", "مصر"],
    ["ye", "اليمن"],
    ["iq", "العراق"],
  ]),
  ...listed("recommended", [["th", "تايلاند"]]),
];

/**
 * `normalizeCatalog` keeps this order. The id is sent to the server when a price is asked, and is
 * also part of the subject under which a purchase is recorded, so a changed id would neither be
 * priced as before nor match an open purchase.
 */
const SERVICES = [
  {
    id: "whatsapp_smsman",
    title: "واتساب",
    subtitle: "استقبال كود واتساب - رسالة واحدة",
    icon: "logo-whatsapp",
    color: "#25D366",
    countries: WHATSAPP_COUNTRIES,
  },
  {
    id: "telegram",
    title: "تليجرام",
    subtitle: "استقبال كود تليجرام",
    icon: "paper-plane",
    color: "#229ED9",
  },
  {
    id: "google",
    title: "جوجل / Gmail",
    subtitle: "أكواد جوجل والبريد",
    icon: "logo-google",
    color: "#4285F4",
  },
  {
    id: "youtube",
    title: "يوتيوب",
    subtitle: "استقبال كود يوتيوب",
    icon: "logo-youtube",
    color: "#FF0000",
  },
  {
    id: "facebook",
    title: "فيسبوك",
    subtitle: "استقبال كود فيسبوك",
    icon: "logo-facebook",
    color: "#1877F2",
  },
  {
    id: "instagram",
    title: "انستجرام",
    subtitle: "استقبال كود انستجرام",
    icon: "logo-instagram",
    color: "#E4405F",
  },
  {
    id: "tiktok",
    title: "تيك توك",
    subtitle: "استقبال كود تيك توك",
    icon: "musical-notes",
    color: "#111827",
  },
  {
    id: "snapchat",
    title: "سناب شات",
    subtitle: "استقبال كود سناب شات",
    icon: "logo-snapchat",
    color: "#FFFC00",
  },
  {
    id: "twitter",
    title: "إكس / تويتر",
    subtitle: "استقبال كود إكس",
    icon: "logo-twitter",
    color: "#0F172A",
  },
  { id: "imo", title: "IMO", subtitle: "استقبال كود IMO", icon: "chatbubble-ellipses", color: "#2563EB" },
  { id: "yahoo", title: "Yahoo Mail", subtitle: "استقبال كود ياهو", icon: "mail", color: "#6001D2" },
  { id: "outlook", title: "Outlook", subtitle: "استقبال كود أوتلوك", icon: "mail-open", color: "#0078D4" },
  {
    id: "protonmail",
    title: "ProtonMail",
    subtitle: "استقبال كود بروتون",
    icon: "mail-unread",
    color: "#6D4AFF",
  },
];

export const VIRTUAL_NUMBERS_CATALOG_VERSION = 2;

/**
 * The shared countries stand before the spread, so that a service's own list replaces them:
 * WhatsApp keeps its 15, while the other twelve services get the 34 of `COUNTRIES`. These twelve
 * hold the same array, so a change made to it in place would reach all of them. `enabled` stands
 * after the spread and would override a value set in an entry.
 */
export const VIRTUAL_NUMBERS_CATALOG = SERVICES.map((service) => ({
  countries: COUNTRIES,
  ...service,
  enabled: true,
}));
