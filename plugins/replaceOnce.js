/** Throws if a newer template of Expo no longer has the text, so that no addition gets lost unnoticed. */
module.exports = function replaceOnce(text, pattern, replacement) {
  if (!pattern.test(text)) throw new Error(`The generated Android project has no ${pattern} any more.`);
  return text.replace(pattern, () => replacement);
};
