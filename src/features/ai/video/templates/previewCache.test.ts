/*
 * Runs the preview cache against a local HTTP server that answers from a queue. It checks which
 * replies may become the stored copy and how an address turns into a path.
 */
import { createServer, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import { fileInfo } from "../../../../platform/files";
import { cachePreviewVideo, getCachedPreviewUri, getPreviewCachePath } from "./previewCache";

let server: Server;
let answers: { status: number; type: string; body: string }[] = [];
let address = "";

beforeAll(async () => {
  server = createServer((_request, response) => {
    // Each request takes the first answer off the queue, and an empty queue gives status 500.
    const { status, type, body } = answers.shift() ?? { status: 500, type: "text/plain", body: "" };
    response.writeHead(status, { "content-type": type, "access-control-allow-origin": "*" }).end(body);
  });
  // Port 0 lets the system pick a free port, which is known only once the server listens.
  await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
  address = `http://127.0.0.1:${(server.address() as AddressInfo).port}/sample.mp4`;
});
afterAll(() => server.close());

test("only a complete video becomes the preview's copy, and it is downloaded once", async () => {
  const video = { status: 200, type: "video/mp4", body: "video" };
  answers = [{ ...video, status: 404 }, { ...video, type: "text/html" }, { ...video, body: "" }, video];
  for (let attempt = 1; attempt <= 3; attempt += 1) expect(await cachePreviewVideo(address)).toBe("");
  expect(await getCachedPreviewUri(address)).toBe("");

  const copy = await cachePreviewVideo(address);
  expect(await fileInfo(copy)).toMatchObject({ size: 5 });
  // The queue is empty by now, so another download would get status 500 and could not return the
  // path.
  expect(await cachePreviewVideo(address)).toBe(copy);
});

// For "abc" the hash runs 97, 3105, 96354, and the last is 22ci in base 36.
test("the same address always has the same path", () => {
  expect(getPreviewCachePath("abc")).toMatch(/\/preview_22ci\.mp4$/);
  expect(getPreviewCachePath("")).toBe("");
});
