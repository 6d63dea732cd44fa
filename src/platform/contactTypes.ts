export interface DeviceContact {
  id: string;
  name: string;
  /** As the phone's owner wrote them. */
  phones: string[];
}
