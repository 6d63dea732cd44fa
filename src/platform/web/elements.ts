type Properties<Tag extends keyof HTMLElementTagNameMap> = Partial<
  Omit<HTMLElementTagNameMap[Tag], "style">
> & {
  testId?: string;
};

/** Builds an element of the page. Texts are set as text, never as markup. */
export function element<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  { testId, ...properties }: Properties<Tag> = {},
  children: HTMLElement[] = [],
): HTMLElementTagNameMap[Tag] {
  const built = document.createElement(tag);
  Object.assign(built, properties);
  if (testId) built.dataset.testid = testId;
  built.append(...children);
  return built;
}
