import { webAddress } from "../../../../lib/addresses";

/** Networks whose every page has many addresses: for the browser, the phone, the person who shared it. */
const NETWORK =
  /(^|\.)((instagram|facebook|fb|tiktok|youtube|x|twitter|snapchat|whatsapp|threads)\.com|(t|telegram|wa)\.me|youtu\.be|fb\.watch)$/;

/** Before a page's name, and behind a post's code. */
const AROUND = /^\/(add|c|groups|s|stories|user)(?=\/)|\/(photo|video)\/\d$/g;

/** A name or code; the short number of a channel's post says nothing without the channel. */
const PART = /[^/]+(\/\d{1,8}(?![^/]))*/g;

/** Added to any address by whoever advertises it. */
const TRACKING = /^utm_|clid$/;

/**
 * What a person would call the same page or post, however its address is written: one service is only sold on one
 * network, so a bare name is enough. Letters of either case count as one, as no two codes differ in that alone.
 */
export function pageIdentity(link: string): string {
  const written = link.replace(/\p{Cf}/gu, "").trim();
  const shared = /https?:\/\/\S+/i.exec(written)?.[0] ?? (written.includes("/") ? `https://${written}` : "");
  const address = webAddress(shared, 4096, ["http:", "https:"]);
  const page = address ? addressedPage(new URL(address)) : written;
  return page
    .toLowerCase()
    .replace(/\s+/g, "")
    .replace(/^(www\.|[@+])/, "");
}

function addressedPage(url: URL): string {
  if (NETWORK.test(url.hostname)) return pageOfNetwork(url);
  const query = [...url.searchParams].filter(([name]) => !TRACKING.test(name)).flat();
  return [url.hostname.replace(/^www\./, ""), ...url.pathname.split("/"), ...query].filter(Boolean).join("/");
}

/** The last code is the most exact; what has none is known by its first name, as a page's tabs stand behind it. */
function pageOfNetwork({ hostname, pathname, searchParams }: URL): string {
  const named = (...names: string[]) => names.map((name) => searchParams.get(name) ?? "");
  const path = pathname.replace(AROUND, "").match(PART) ?? [hostname];
  const parts = [
    ...named("list", "set", "phone"),
    ...path,
    ...named("id", "v", "fbid", "story_fbid", "multi_permalinks"),
  ];
  return parts.filter((part) => /[\dA-Z]/.test(part)).at(-1) ?? path[0]!;
}
