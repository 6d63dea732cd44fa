import { SVFeatureHero, type SVFeatureHeroProps } from "./SVFeatureHero";

/** The feature card under the name that the AI studios use. */
export function SVAiStudioHero(props: SVFeatureHeroProps) {
  return <SVFeatureHero {...props} />;
}
