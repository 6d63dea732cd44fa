/** The signed-in user as the server sent it, stored whole; these are the fields that the app reads. */
export interface UserInfo {
  /** The account's identity, from which its scope is made. */
  unique_id?: string | number;
  /** The account number that people see. */
  id?: string | number;
  name?: string;
  /** The display name; both names hold the same. */
  business_name?: string | null;
  businessName?: string | null;
  /** The wallet balance in rials. */
  balance?: number | string;
  status?: string;
  country?: string;
  phone?: string;
  /** "north"; anything else means the south. */
  region?: string;
  /** "percent"; anything else means rials. */
  commission_type?: string;
  commission_value?: number | string;
  profile_image?: string | null;
  [field: string]: unknown;
}
