/*
 * Decides whether a package's button may open the order yet, and supplies the button's label with
 * the title and message of the alert that explains a wait. The result depends only on the network,
 * the length of the number and the state of the line query; orderPackage uses the same result to
 * refuse an order.
 */
import {
  LOCAL_PHONE_LENGTH,
  normalizeTelecomNetwork,
  normalizeTelecomPhone,
} from "../../../services/telecom/operators";

/** The label of a package's button, and why the package can't be opened yet. */
export interface PackageActionState {
  label: string;
  pending: boolean;
  title: string;
  message: string;
}

const READY: PackageActionState = { label: "تفعيل", pending: false, title: "تفعيل الباقة", message: "" };

const INCOMPLETE_NUMBER: PackageActionState = {
  label: "أكمل الرقم",
  pending: true,
  title: "أكمل الرقم",
  message: "أدخل رقم يمن موبايل كاملًا، وسيتم الاستعلام تلقائيًا عند اكتماله قبل السماح بتنفيذ الباقة.",
};

const QUERY_RUNS: PackageActionState = {
  label: "جاري التحقق",
  pending: true,
  title: "جاري التحقق",
  message: "انتظر لحظات حتى يكتمل استعلام الرقم؛ بعدها ستظهر الباقات المناسبة فقط ويمكنك التنفيذ.",
};

const QUERY_FAILED: PackageActionState = {
  label: "أعد التحقق",
  pending: true,
  title: "تعذر التحقق",
  message:
    "لم ينجح استعلام الرقم. عدّل الرقم أو أعد المحاولة حتى يتم تحديد نوع الخط والتقنيات المدعومة قبل التنفيذ.",
};

const QUERY_NEEDED: PackageActionState = {
  label: "بانتظار التحقق",
  pending: true,
  title: "تحقق مطلوب",
  message: "لا يتم تنفيذ باقات يمن موبايل قبل نجاح الاستعلام. الاستعلام يتم تلقائيًا عند إدخال الرقم كاملًا.",
};

/** Only packages of "ym" wait for the line query. */
export function buildPackageActionState({
  network,
  cleanPhone = "",
  queryInfo = {},
}: {
  network: string | null | undefined;
  cleanPhone?: string;
  queryInfo?: { state?: string } | null;
}): PackageActionState {
  // A successful query settles it before the number's length is looked at.
  if (normalizeTelecomNetwork(network) !== "ym" || queryInfo?.state === "success") return READY;
  // Comes before the query states, so 77123456, one digit short, asks for the rest of the number
  // even if an earlier query failed.
  if (normalizeTelecomPhone(cleanPhone).length < LOCAL_PHONE_LENGTH) return INCOMPLETE_NUMBER;
  if (queryInfo?.state === "loading") return QUERY_RUNS;
  // An idle or absent state ends up as QUERY_NEEDED, so an unfamiliar state blocks the order and
  // doesn't allow it.
  return queryInfo?.state === "error" ? QUERY_FAILED : QUERY_NEEDED;
}
