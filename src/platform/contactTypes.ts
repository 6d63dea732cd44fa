export interface DeviceContact {
  id: string;
  name: string;
  /** As typed by the phone's owner. */
  phones: string[];
}
