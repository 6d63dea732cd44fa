import { dismissKeyboard } from "../../../platform/keyboard";
import { SVButton } from "../../../ui";
import { EVERY_OPERATION, isNarrowed, type OperationFilters } from "./operationFilters";

interface SearchEverythingProps {
  filters: OperationFilters;
  onChange: (change: Partial<OperationFilters>) => void;
}

/** Chooses "all" in every row of chips. Shown only if one of them leaves operations out. */
export function SearchEverything({ filters, onChange }: SearchEverythingProps) {
  if (!isNarrowed(filters)) return null;
  return (
    <SVButton
      variant="secondary"
      title="البحث في كل العمليات"
      onPress={() => {
        // The keyboard covers the results.
        dismissKeyboard();
        onChange(EVERY_OPERATION);
      }}
    />
  );
}
