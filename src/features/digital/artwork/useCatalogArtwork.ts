import { useEffect, useState } from "react";
import { catalogArtworkUrl } from "./catalogArtworkUrl";
import { prepareCatalogArtwork } from "./prepareCatalogArtwork";

/** The phone's own copy of a catalogue entry's picture; null as long as there is none. */
export function useCatalogArtwork(item: object | null | undefined): { uri: string } | null {
  const address = catalogArtworkUrl(item);
  const [copy, setCopy] = useState({ of: "", uri: "" });

  useEffect(() => {
    if (!address) return undefined;
    let isWanted = true;
    void prepareCatalogArtwork(address).then(([picture]) => {
      if (isWanted && picture?.cached) setCopy({ of: address, uri: picture.uri });
    });
    return () => {
      isWanted = false;
    };
  }, [address]);

  return address && copy.of === address ? { uri: copy.uri } : null;
}
