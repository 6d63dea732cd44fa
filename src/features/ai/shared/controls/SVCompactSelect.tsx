import { useState } from "react";
import { text } from "../../../../lib/text";
import { asRecord } from "../../../../lib/values";
import { SVListSelect, type SVListSelectProps } from "./SVListSelect";

type Passed = "label" | "value" | "items" | "onChange" | "disabled";

interface SVCompactSelectProps<Item, Value> extends Pick<SVListSelectProps<Item, Value>, Passed> {
  /** Default: the item's `id`. */
  getValue?: (item: Item) => Value;
  /** Default: the item's `title`. */
  getTitle?: (item: Item) => string;
}

/** A choice from a short list, which opens in a dialog. */
export function SVCompactSelect<Item, Value>({
  getValue = (item) => asRecord(item).id as Value,
  getTitle = (item) => text(asRecord(item).title),
  ...props
}: SVCompactSelectProps<Item, Value>) {
  const [isOpen, setOpen] = useState(false);
  return (
    <SVListSelect
      {...props}
      getValue={getValue}
      getTitle={getTitle}
      isOpen={isOpen}
      onToggle={() => setOpen(!isOpen)}
      placeholder="اختيار"
      maxHeight={220}
    />
  );
}
