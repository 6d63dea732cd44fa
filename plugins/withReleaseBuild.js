/**
 * Changes the generated Gradle files so that a release is signed with the owner's key, has enough
 * memory and is refused if its settings don't fit. The work happens at two times: the plugin runs
 * when the Android project is generated and writes Groovy code, which runs later, when Gradle
 * builds. Values known at the first moment are written into that code, to be compared with the
 * environment at the second. Each edit of existing text goes through `replaceOnce`, which throws
 * if the text isn't found.
 */
const { withAppBuildGradle, withGradleProperties } = require("expo/config-plugins");
const NEEDED_SETTINGS = require("./neededSettings");
const replaceOnce = require("./replaceOnce");

/**
 * Signs a release with the owner's key, which the environment names at build time. Android doesn't replace an installed
 * app with one that has another key, and removing the installed app deletes the debts book.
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

/** These settings must be the same when the Android project is generated and when it is built. */
const GENERATED_WITH = [
  "EXPO_PUBLIC_SANDBOX",
  "EXPO_PUBLIC_APPLICATION_ID",
  "SARVO_VERSION_CODE",
  "SARVO_UPDATES_URL",
  "SARVO_UPDATES_CERTIFICATE",
  "SARVO_GOOGLE_SERVICES_FILE",
];

/** Gradle doesn't know which settings the JavaScript was built with, and would keep it after one has changed. */
const buildJavaScriptAlways = `
tasks.matching { it.name in ['createBundleReleaseJsAndAssets', 'createReleaseUpdatesResources'] }.configureEach {
    outputs.upToDateWhen { false }
}
`;

/**
 * Makes a Groovy string in single quotes, in which a `$` has no special meaning. Backslashes and
 * quotes get a backslash, so `it's` becomes `'it\'s'`.
 */
const inQuotes = (text) => `'${text.replace(/[\\']/g, "\\$&")}'`;

/**
 * `${…}` is filled in when the project is generated, while `\${…}` stays in the text for Gradle.
 * The checks run before `preReleaseBuild`, so a debug build doesn't need the key. The missing key
 * settings are reported first, because the last check opens the keystore with them. That check
 * removes colons and capitals from the fingerprint, so `AB:CD` is compared as `abcd` with the
 * certificate's SHA-256.
 */
const releaseChecks = ({ settings, runsUnsignedScripts, neededSettings }) => `
tasks.matching { it.name == 'preReleaseBuild' }.configureEach {
    doFirst {
        def missing = ['SARVO_KEYSTORE_FILE', 'SARVO_KEYSTORE_PASSWORD', 'SARVO_KEY_ALIAS'].findAll { !System.getenv(it) }
        if (missing) {
            throw new GradleException("A release needs a key of its own to be signed with: set \${missing.join(', ')}.")
        }
        def changed = [${settings}].findAll { name, value -> (System.getenv(name) ?: '') != value }.keySet()
        if (changed) {
            throw new GradleException("The Android project was generated with another \${changed.join(', ')}: run 'npx expo prebuild -p android --clean' again.")
        }
        def isSandboxBuild = System.getenv('EXPO_PUBLIC_SANDBOX') == '1'
        def unnamed = [${neededSettings}].findAll { !System.getenv(it) }
        if (!isSandboxBuild && unnamed) {
            throw new GradleException("A release needs more settings: set \${unnamed.join(', ')}, or EXPO_PUBLIC_SANDBOX=1 for a trial.")
        }
        if (${runsUnsignedScripts}) {
            throw new GradleException('Script updates need a certificate: set SARVO_UPDATES_CERTIFICATE and generate the project again.')
        }
        def fingerprint = System.getenv('EXPO_PUBLIC_SIGNER_FINGERPRINT')
        if (fingerprint) {
            def keystore = java.security.KeyStore.getInstance(
                file(System.getenv('SARVO_KEYSTORE_FILE')), System.getenv('SARVO_KEYSTORE_PASSWORD').toCharArray())
            def certificate = keystore.getCertificate(System.getenv('SARVO_KEY_ALIAS'))
            if (!certificate) {
                throw new GradleException("SARVO_KEYSTORE_FILE holds no key of the name that SARVO_KEY_ALIAS gives.")
            }
            def own = java.security.MessageDigest.getInstance('SHA-256').digest(certificate.encoded).encodeHex().toString()
            if (fingerprint.replace(':', '').toLowerCase() != own) {
                throw new GradleException("The app would refuse its own updates: EXPO_PUBLIC_SIGNER_FINGERPRINT has to be \${own}.")
            }
        }
    }
}
`;

/** The template allows Gradle 512 MB for classes. If a release build needs more, it fails with "Metaspace". */
const withRoomForClasses = (config) =>
  withGradleProperties(config, (properties) => {
    // The entry has to exist in the template's properties. Only the size within it is replaced,
    // and the other JVM arguments in the same line stay.
    const jvmArguments = properties.modResults.find(({ key }) => key === "org.gradle.jvmargs");
    jvmArguments.value = replaceOnce(
      jvmArguments.value,
      /-XX:MaxMetaspaceSize=\w+/,
      "-XX:MaxMetaspaceSize=1536m",
    );
    return properties;
  });

/** @type {import("expo/config-plugins").ConfigPlugin} */
module.exports = (config) =>
  withAppBuildGradle(withRoomForClasses(config), (gradle) => {
    let { contents } = gradle.modResults;
    contents = replaceOnce(contents, /signingConfigs \{/, `signingConfigs {${signingConfig}`);
    // The lookbehind asks for `buildTypes {` and then `release {` before the match. The debug type
    // has the same line and keeps its debug key, and the `release` block just added to
    // `signingConfigs` doesn't count, as it stands before `buildTypes`.
    contents = replaceOnce(
      contents,
      /(?<=buildTypes \{[^]*release \{[^]*)signingConfig signingConfigs\.debug/,
      "signingConfig signingConfigs.release",
    );
    const { url, codeSigningCertificate } = config.updates ?? {};
    // Ends up in the Groovy code as a plain `true` or `false`. An address for updates without a
    // certificate gives `true`, and every release build then stops.
    const runsUnsignedScripts = Boolean(url && !codeSigningCertificate);
    // The push project is asked for only if the app is set up with a Google services file.
    const pushSettings = config.android?.googleServicesFile ? ["EXPO_PUBLIC_PUSH_PROJECT_ID"] : [];
    const neededSettings = ["SARVO_VERSION_CODE", ...NEEDED_SETTINGS, ...pushSettings]
      .map(inQuotes)
      .join(", ");
    // Gives a Groovy map such as `'SARVO_VERSION_CODE': '58'`. If the build then runs with 59, it
    // stops and names that variable. An unset variable is written as an empty string, and the
    // check reads it the same way, so unset and empty count as equal.
    const settings = GENERATED_WITH.map(
      (name) => `${inQuotes(name)}: ${inQuotes(process.env[name] ?? "")}`,
    ).join(", ");
    // The additions go to the end of the file. `matching` with `configureEach` also reaches tasks
    // that are created later, so they needn't exist yet.
    gradle.modResults.contents =
      contents + buildJavaScriptAlways + releaseChecks({ settings, runsUnsignedScripts, neededSettings });
    return gradle;
  });
