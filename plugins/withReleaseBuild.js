const { withAppBuildGradle } = require("expo/config-plugins");

/**
 * A release is signed with the owner's key, which the environment names when it is built: an app signed with another
 * key can't replace an installed one, and removing that would take the debts book along.
 */
const signingConfig = `
        release {
            def keystore = System.getenv('SARVO_KEYSTORE_FILE')
            if (keystore) {
                storeFile file(keystore)
                storePassword System.getenv('SARVO_KEYSTORE_PASSWORD')
                keyAlias System.getenv('SARVO_KEY_ALIAS')
                keyPassword System.getenv('SARVO_KEY_PASSWORD') ?: System.getenv('SARVO_KEYSTORE_PASSWORD')
            }
        }`;

const releaseChecks = (isSandboxBuild) => `
tasks.matching { it.name == 'preReleaseBuild' }.configureEach {
    doFirst {
        def missing = ['SARVO_KEYSTORE_FILE', 'SARVO_KEYSTORE_PASSWORD', 'SARVO_KEY_ALIAS'].findAll { !System.getenv(it) }
        if (missing) {
            throw new GradleException("A release needs a key of its own to be signed with: set \${missing.join(', ')}.")
        }
        def isSandboxBuild = System.getenv('EXPO_PUBLIC_SANDBOX') == '1'
        if (!isSandboxBuild && !System.getenv('EXPO_PUBLIC_WORKER_URL')) {
            throw new GradleException('Name the server in EXPO_PUBLIC_WORKER_URL, or set EXPO_PUBLIC_SANDBOX=1.')
        }
        def isGeneratedForSandbox = ${isSandboxBuild}
        if (isSandboxBuild != isGeneratedForSandbox) {
            throw new GradleException('This project was generated with another EXPO_PUBLIC_SANDBOX: generate it again.')
        }
    }
}
`;

function replaceOnce(text, pattern, replacement) {
  if (!pattern.test(text)) throw new Error(`android/app/build.gradle has no ${pattern} any more.`);
  return text.replace(pattern, () => replacement);
}

/** @type {import("expo/config-plugins").ConfigPlugin<{ isSandboxBuild: boolean }>} */
module.exports = (config, { isSandboxBuild }) =>
  withAppBuildGradle(config, (gradle) => {
    let { contents } = gradle.modResults;
    contents = replaceOnce(contents, /signingConfigs \{/, `signingConfigs {${signingConfig}`);
    contents = replaceOnce(
      contents,
      /(?<=buildTypes \{[^]*release \{[^]*)signingConfig signingConfigs\.debug/,
      "signingConfig signingConfigs.release",
    );
    gradle.modResults.contents = contents + releaseChecks(isSandboxBuild);
    return gradle;
  });
