import type { Network } from "./networks";

/** One package as an operator sells it. Its price for an agent depends on the tariff. */
export interface Package {
  network: Network;
  categoryId: string;
  offerId: string;
  name: string;
  details: string;
  providerAmount: number;
  execution_profile: string;
  target_account: "prepaid" | "postpaid" | "all";
  target_tech: string;
}

/** The common fields of one category's packages. */
type Family = Omit<Package, "offerId" | "name" | "details" | "providerAmount"> & {
  title: string;
  /** The start of each package's name. `code` is the start of its offer id. */
  word: string;
  code: string;
};

const PERIODS = [
  { label: "يومية", days: 1, factor: 0.45 },
  { label: "أسبوعية", days: 7, factor: 0.75 },
  { label: "شهرية", days: 30, factor: 1 },
  { label: "ثلاثة أشهر", days: 90, factor: 1.7 },
];

const FAMILIES = {
  volte: family("ym", "ym_4g_volte", "باقات فورجي وفولتي", "باقة فورجي", "A4V", {
    target_account: "prepaid",
  }),
  net4g: family("ym", "ym_4g", "نت فورجي", "نت فورجي", "A4G", {
    target_account: "prepaid",
    target_tech: "4g",
  }),
  net3g: family("ym", "ym_3g", "نت ثري جي", "نت ثري جي", "A3G", {
    target_account: "prepaid",
    target_tech: "3g",
  }),
  voice: family("ym", "ym_voice_sms", "مكالمات ورسائل", "مزايا", "AVS"),
  billed: family("ym", "ym_postpaid", "باقات الفوترة", "فوترة", "APP", {
    target_account: "postpaid",
    target_tech: "4g",
  }),
  youNet: family("you", "you_net", "باقات الإنترنت", "نت", "YN", {
    target_account: "prepaid",
    target_tech: "4g",
  }),
  youMix: family("you", "you_mix", "باقات المكالمات", "سمارت", "YM"),
  sabafonNet: family("sabafon", "sabafon_net", "باقات الإنترنت", "نت", "SN", { target_tech: "4g" }),
  sabafonVoice: family("sabafon", "sabafon_voice", "باقات المكالمات", "باقة", "SV"),
  sabafonCredit: family("sabafon", "sabafon_credit", "فئات السداد", "فئة", "SC", {
    execution_profile: "south_credit_categories",
  }),
  wayNet: family("way", "way_net", "باقات الإنترنت", "نت", "WN", { target_tech: "4g" }),
  wayCredit: family("way", "way_credit", "فئات السداد", "فئة", "WC", {
    execution_profile: "credit_categories",
  }),
  home4g: family("yemen4g", "y4g_home", "باقات يمن فورجي", "باقة انترنت", "H4", { target_tech: "4g" }),
  change4g: family("yemen4g", "y4g_change", "تغيير الباقة", "تغيير إلى باقة", "C4", {
    target_tech: "4g",
    execution_profile: "package_change",
  }),
} satisfies Record<string, Family>;

export const PACKAGES: Package[] = [
  ...dataPackages(FAMILIES.volte, [1, 2, 4, 6, 8, 10, 15, 20, 30, 50], 480),
  ...dataPackages(FAMILIES.net4g, [0.5, 1, 2, 3, 5, 8, 12, 18, 25, 40], 450),
  ...dataPackages(FAMILIES.net3g, [0.15, 0.3, 0.5, 1, 2, 4, 6], 600),
  ...talkPackages(FAMILIES.voice, [30, 60, 100, 150, 250, 400, 600]),
  ...dataPackages(FAMILIES.billed, [4, 8, 15, 25, 40], 430),
  ...dataPackages(FAMILIES.youNet, [0.5, 1, 2, 4, 8, 12, 20], 500),
  ...talkPackages(FAMILIES.youMix, [40, 80, 150, 300, 500]),
  ...dataPackages(FAMILIES.sabafonNet, [0.5, 1, 2, 4, 8, 15], 520),
  ...talkPackages(FAMILIES.sabafonVoice, [50, 100, 200, 400]),
  ...creditPackages(FAMILIES.sabafonCredit, [100, 200, 300, 500, 1000, 2000, 3000, 5000]),
  ...dataPackages(FAMILIES.wayNet, [1, 2, 5, 10, 20], 420),
  ...creditPackages(FAMILIES.wayCredit, [200, 500, 1000, 2000, 5000]),
  ...homePackages(FAMILIES.home4g),
  ...homePackages(FAMILIES.change4g),
];

export function categoriesOf(network: Network) {
  return Object.values(FAMILIES)
    .filter((entry) => entry.network === network)
    .map(({ categoryId, title }) => ({ id: categoryId, title }));
}

export function findPackage(network: Network, offerId: string): Package | undefined {
  return PACKAGES.find((entry) => entry.network === network && entry.offerId === offerId.toUpperCase());
}

/** The service by which a package is priced. */
export function serviceKeyOf({ network, execution_profile }: Package): string {
  return `${network}.${execution_profile}`;
}

function family(
  network: Network,
  categoryId: string,
  title: string,
  word: string,
  code: string,
  details: Partial<Family> = {},
): Family {
  const plain = {
    target_account: "all",
    target_tech: "none",
    execution_profile: "package_standard",
  } as const;
  return { network, categoryId, title, word, code, ...plain, ...details };
}

function build(of: Family, entries: Pick<Package, "name" | "details" | "providerAmount">[]): Package[] {
  const { title: _title, word, code, ...shared } = of;
  return entries.map((entry, index) => ({
    ...shared,
    ...entry,
    name: `${word} ${entry.name}`,
    offerId: `${code}${1001 + index}`,
  }));
}

function dataPackages(of: Family, sizesGb: number[], rialsPerGb: number) {
  return build(
    of,
    PERIODS.flatMap(({ label, days, factor }) =>
      sizesGb.map((size) => ({
        name: `${sizeText(size)} ${label}`,
        details: `${sizeText(size)} صالحة ${days === 1 ? "يومًا واحدًا" : `لمدة ${days} يومًا`}`,
        providerAmount: toTens(rialsPerGb * size ** 0.8 * factor),
      })),
    ),
  );
}

function talkPackages(of: Family, minutes: number[]) {
  return build(
    of,
    PERIODS.slice(0, 3).flatMap(({ label, factor }) =>
      minutes.map((count) => ({
        name: `${count} دقيقة ${label}`,
        details: `${count} دقيقة و${count * 2} رسالة داخل الشبكة`,
        providerAmount: toTens(9 * count ** 0.95 * factor),
      })),
    ),
  );
}

function creditPackages(of: Family, amounts: number[]) {
  return build(
    of,
    amounts.map((amount) => ({ name: `${amount} ريال`, details: "رصيد مفتوح", providerAmount: amount })),
  );
}

function homePackages(of: Family) {
  const prices: [number, number][] = [
    [0.5, 300],
    [15, 2400],
    [25, 4000],
    [60, 8000],
    [130, 16000],
    [250, 26000],
    [500, 46000],
  ];
  return build(
    of,
    prices.map(([size, providerAmount]) => ({
      name: sizeText(size),
      details: "صالحة لمدة 30 يومًا",
      providerAmount,
    })),
  );
}

function sizeText(gigabytes: number): string {
  return gigabytes < 1 ? `${gigabytes * 1000} ميجا` : `${gigabytes} جيجا`;
}

function toTens(amount: number): number {
  return Math.max(50, Math.round(amount / 10) * 10);
}
