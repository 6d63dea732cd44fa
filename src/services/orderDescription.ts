import { text } from "../lib/text";
import { asList, asRecord, type Values } from "../lib/values";

/**
 * What an order consists of, for services whose orders are made of free text, choices and files. The text beside the
 * price, the order's names and "the same order" come from it. It is stored with open orders, so don't rename its fields.
 */
export interface OrderDescription {
  /** Names and texts, as typed. Compared without marks and kinds of hamza. */
  words: readonly string[];
  /** Settings, as the agent reads them. */
  choices: readonly string[];
  files: readonly OrderedFile[];
}

export interface OrderedFile {
  /** The same if the file is picked again, although its copy on the phone then has another address. */
  identity: string;
  /** The address of a photo, which is shown beside the price. */
  uri?: string;
}

/** A union's fields include those that only some of its members have. */
type FieldOf<Request> = Request extends unknown ? keyof Request : never;
type ValueOf<Request, Field> = Request extends unknown
  ? Field extends keyof Request
    ? NonNullable<Request[Field]>
    : never
  : never;

/** What the agent sees of each field of a request. A new field doesn't compile until it is listed here, too. */
export type DescribedFields<Request> = {
  readonly [Field in FieldOf<Request>]:
    "invisible" | ((value: ValueOf<Request, Field>) => Partial<OrderDescription>);
};

/** Describes an order by its request. Absent fields are left out; the others stand in the order of `fields`. */
export function describeRequest<Request extends object>(
  request: Request,
  fields: NoInfer<DescribedFields<Request>>,
): OrderDescription {
  const values: [string, unknown][] = Object.entries(request);
  const parts = Object.entries<"invisible" | ((value: never) => Partial<OrderDescription>)>(fields).map(
    ([field, describe]) => {
      const value = values.find(([name]) => name === field)?.[1] ?? null;
      return describe === "invisible" || value === null ? {} : describe(value as never);
    },
  );
  const written = (texts: readonly string[]) => texts.map(text).filter(Boolean);
  return {
    words: written(parts.flatMap(({ words = [] }) => words)),
    // Several fields can be one choice for the agent.
    choices: [...new Set(written(parts.flatMap(({ choices = [] }) => choices)))],
    files: parts.flatMap(({ files = [] }) => files),
  };
}

/** Keeps unknown fields: a later version may have stored them, whose update was rolled back. */
export const readDescription = (stored: Values): OrderDescription => ({
  ...stored,
  words: asList(stored.words).map(text),
  choices: asList(stored.choices).map(text),
  files: asList(stored.files)
    .map(asRecord)
    .map(({ identity, uri, ...others }) => ({
      ...others,
      identity: text(identity),
      ...(uri !== undefined && { uri: text(uri) }),
    })),
});
