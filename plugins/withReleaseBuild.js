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

/** Updates come from the content server: without its name a release could never be replaced from inside the app. */
const NEEDED_SETTINGS = [
  "EXPO_PUBLIC_WORKER_URL",
  "EXPO_PUBLIC_CONTENT_SERVER_URL",
  "EXPO_PUBLIC_SUPPORT_NUMBER",
];

const releaseChecks = ({ isSandboxBuild, runsUnsignedScripts, neededSettings }) => `
tasks.matching { it.name == 'preReleaseBuild' }.configureEach {
    doFirst {
        def missing = ['SARVO_KEYSTORE_FILE', 'SARVO_KEYSTORE_PASSWORD', 'SARVO_KEY_ALIAS'].findAll { !System.getenv(it) }
        if (missing) {
            throw new GradleException("A release needs a key of its own to be signed with: set \${missing.join(', ')}.")
        }
        def isSandboxBuild = System.getenv('EXPO_PUBLIC_SANDBOX') == '1'
        def unnamed = [${neededSettings}].findAll { !System.getenv(it) }
        if (!isSandboxBuild && unnamed) {
            throw new GradleException("Agents would be sent to placeholders: set \${unnamed.join(', ')}, or EXPO_PUBLIC_SANDBOX=1.")
        }
        if (${runsUnsignedScripts}) {
            throw new GradleException('Script updates need a certificate: set SARVO_UPDATES_CERTIFICATE and generate the project again.')
        }
        def fingerprint = System.getenv('EXPO_PUBLIC_SIGNER_FINGERPRINT')
        if (fingerprint) {
            def keystore = java.security.KeyStore.getInstance(
                file(System.getenv('SARVO_KEYSTORE_FILE')), System.getenv('SARVO_KEYSTORE_PASSWORD').toCharArray())
            def certificate = keystore.getCertificate(System.getenv('SARVO_KEY_ALIAS')).encoded
            def own = java.security.MessageDigest.getInstance('SHA-256').digest(certificate).encodeHex().toString()
            if (fingerprint.replace(':', '').toLowerCase() != own) {
                throw new GradleException("The app would refuse its own updates: EXPO_PUBLIC_SIGNER_FINGERPRINT has to be \${own}.")
            }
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
    const { url, codeSigningCertificate } = config.updates ?? {};
    const runsUnsignedScripts = Boolean(url && !codeSigningCertificate);
    const pushSettings = config.android?.googleServicesFile ? ["EXPO_PUBLIC_PUSH_PROJECT_ID"] : [];
    const neededSettings = [...NEEDED_SETTINGS, ...pushSettings].map((name) => `'${name}'`).join(", ");
    gradle.modResults.contents =
      contents + releaseChecks({ isSandboxBuild, runsUnsignedScripts, neededSettings });
    return gradle;
  });
