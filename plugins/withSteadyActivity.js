const { withMainActivity } = require("expo/config-plugins");
const replaceOnce = require("./replaceOnce");

const START_OF_CLASS = /(?<=class MainActivity : ReactActivity\(\) \{\n)/;
const START_OF_ON_CREATE = /(?<=override fun onCreate\(savedInstanceState: Bundle\?\) \{\n)/;

const METHODS = `\
  /** React Native's scroll views can fail when one of two fingers is lifted. */
  override fun dispatchTouchEvent(event: android.view.MotionEvent): Boolean =
    try {
      super.dispatchTouchEvent(event)
    } catch (error: IllegalArgumentException) {
      android.util.Log.w("MainActivity", error)
      true
    }

  /** The JavaScript reads the activity's intent if a link has arrived before it was running. */
  override fun onNewIntent(intent: android.content.Intent) {
    super.onNewIntent(intent)
    setIntent(intent)
  }

`;

/** Android restores an activity with the intent that first opened it, even if another one follows. */
const WITHOUT_OLD_INTENT = `\
    // The link or notification of a restored activity was opened long ago.
    if (savedInstanceState != null) intent = android.content.Intent(android.content.Intent.ACTION_MAIN)

`;

/**
 * Links open the app on the right screen even if Android had ended it, and a touch can't close it.
 *
 * @type {import("expo/config-plugins").ConfigPlugin}
 */
module.exports = (config) =>
  withMainActivity(config, (activity) => {
    const { contents } = activity.modResults;
    const withMethods = replaceOnce(contents, START_OF_CLASS, METHODS);
    activity.modResults.contents = replaceOnce(withMethods, START_OF_ON_CREATE, WITHOUT_OLD_INTENT);
    return activity;
  });
