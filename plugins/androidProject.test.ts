/*
 * Unpacks Expo's Android template into a temporary folder and applies the project's own plugins to
 * it twice. The first run must succeed, and the second must stop before it changes a file.
 */
import { execFileSync } from "node:child_process";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { compileModsAsync, withPlugins } from "expo/config-plugins";
import appConfig from "../app.config";

const projectRoot = mkdtempSync(join(tmpdir(), "sarvo-"));
afterAll(() => rmSync(projectRoot, { recursive: true }));

const inProject = (command: string, ...args: string[]) =>
  execFileSync(command, args, { cwd: projectRoot, encoding: "utf8" });

/**
 * Keeps the plugins listed as a plain path in `./plugins/`. Packages, and entries given as an
 * array with options, are left out.
 */
const ownPlugins = (appConfig.plugins ?? []).filter(
  (plugin): plugin is string => typeof plugin === "string" && plugin.startsWith("./plugins/"),
);

/**
 * The plugins' paths are resolved from the real project, while their changes go to the temporary
 * one.
 */
const changeProject = () =>
  compileModsAsync(
    withPlugins(
      { name: "Sarvo", slug: "sarvo", _internal: { projectRoot: join(__dirname, "..") } },
      ownPlugins,
    ),
    { projectRoot, platforms: ["android"] },
  );

test("an Android project that was generated before isn't changed a second time", async () => {
  inProject("tar", "-xzf", require.resolve("expo/template.tgz"), "--strip-components=1");
  await changeProject();
  // `cksum` prints a checksum, size and path for each file, so an added, removed or edited file
  // changes the text.
  const checksums = () => inProject("find", "android", "-type", "f", "-exec", "cksum", "{}", "+");
  const generated = checksums();
  await expect(changeProject()).rejects.toThrow("prebuild -p android --clean");
  expect(checksums()).toBe(generated);
});
