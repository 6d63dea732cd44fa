interface TransferProgress {
  progress?: number | null;
  bytesWritten?: number;
}

const UNITS = [
  { bytes: 2 ** 30, name: "ج.ب" },
  { bytes: 2 ** 20, name: "م.ب" },
];

/** The progress of a transfer: in percent, or in bytes while the total size is unknown. */
export function formatMediaTransferProgress({ progress, bytesWritten = 0 }: TransferProgress): string {
  if (typeof progress === "number" && Number.isFinite(progress)) {
    return `${Math.round(Math.min(1, Math.max(0, progress)) * 100)}%`;
  }
  if (!Number.isFinite(bytesWritten) || bytesWritten <= 0) return "جارٍ التنزيل…";
  const unit = UNITS.find(({ bytes }) => bytesWritten >= bytes) ?? { bytes: 1024, name: "ك.ب" };
  return `${(bytesWritten / unit.bytes).toFixed(1)} ${unit.name}`;
}
