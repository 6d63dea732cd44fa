/**
 * Adds Kotlin code to the generated main activity, so that it survives a failing touch, passes on
 * new links and notifications, and forgets old ones. Two patterns mark where the code goes: the
 * start of the class and the start of `onCreate`. The plugin inserts the methods first and the
 * lines for `onCreate` second, and stops if either place isn't found.
 */
const { withMainActivity } = require("expo/config-plugins");
const replaceOnce = require("./replaceOnce");

/**
 * A lookbehind matches the empty place after the line, so the replacement inserts text and removes
 * none. The line has to match exactly, including its line break.
 */
const START_OF_CLASS = /(?<=class MainActivity : ReactActivity\(\) \{\n)/;
const START_OF_ON_CREATE = /(?<=override fun onCreate\(savedInstanceState: Bundle\?\) \{\n)/;

const METHODS = `\
  /** Scroll views can fail when one of two fingers is lifted. This can go with React Native 0.87. */
  override fun dispatchTouchEvent(event: android.view.MotionEvent): Boolean =
    try {
      super.dispatchTouchEvent(event)
    } catch (error: IllegalArgumentException) {
      android.util.Log.w("MainActivity", error)
      true
    }

  override fun onNewIntent(intent: android.content.Intent) {
    super.onNewIntent(intent)
    // The JavaScript reads the activity's intent if a link has arrived before it was running.
    setIntent(intent)
    // While Expo still loads the app, it doesn't tell expo-notifications which notification was tapped.
    if (reactDelegate == null) {
      expo.modules.notifications.service.delegates.ExpoNotificationLifecycleListener().onCreate(this, null)
    }
  }

`;

/** Android opens the activity with its first intent again, also if another intent follows. */
const WITHOUT_OLD_INTENT = `\
    // If Android had ended the app, the link or notification that first opened it was handled long ago.
    val isFromHistory = intent.flags and android.content.Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY != 0
    if (savedInstanceState != null || isFromHistory) {
      intent = android.content.Intent(android.content.Intent.ACTION_MAIN)
    }

`;

/**
 * Links and notifications reach the app even if Android had ended it, and a touch can't close it.
 *
 * @type {import("expo/config-plugins").ConfigPlugin}
 */
module.exports = (config) =>
  withMainActivity(config, (activity) => {
    const { contents } = activity.modResults;
    const withMethods = replaceOnce(contents, START_OF_CLASS, METHODS);
    // Comes first in `onCreate`, so the code after it sees the replaced intent. The methods added
    // before contain no `override fun onCreate`, so the template's own is found.
    activity.modResults.contents = replaceOnce(withMethods, START_OF_ON_CREATE, WITHOUT_OLD_INTENT);
    return activity;
  });
