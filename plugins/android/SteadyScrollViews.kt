package com.sarvo.scrolling

import android.util.Log
import android.view.MotionEvent
import com.facebook.react.ReactPackage
import com.facebook.react.ViewManagerOnDemandReactPackage
import com.facebook.react.bridge.ReactApplicationContext
import com.facebook.react.uimanager.ThemedReactContext
import com.facebook.react.uimanager.ViewManager
import com.facebook.react.views.scroll.ReactHorizontalScrollView
import com.facebook.react.views.scroll.ReactHorizontalScrollViewManager
import com.facebook.react.views.scroll.ReactScrollView
import com.facebook.react.views.scroll.ReactScrollViewManager

/**
 * React Native's scroll views, except that a touch can't close the app. Android's part of them can throw when one of two
 * fingers is lifted, and `MainActivity` can't catch that in a sheet, which has its own window. React Native 0.87 catches
 * it itself: this file can then go, and so can `dispatchTouchEvent` of `MainActivity`.
 */
class SteadyScrollViews : ReactPackage, ViewManagerOnDemandReactPackage {
  private val managers =
    mapOf<String, () -> ViewManager<*, *>>(
      ReactScrollViewManager.REACT_CLASS to ::VerticalManager,
      ReactHorizontalScrollViewManager.REACT_CLASS to ::HorizontalManager,
    )

  override fun getViewManagerNames(reactContext: ReactApplicationContext): Collection<String> = managers.keys

  override fun createViewManager(reactContext: ReactApplicationContext, viewManagerName: String): ViewManager<*, *>? =
    managers[viewManagerName]?.invoke()

  override fun createViewManagers(reactContext: ReactApplicationContext): List<ViewManager<*, *>> = emptyList()
}

private class VerticalManager : ReactScrollViewManager() {
  override fun createViewInstance(context: ThemedReactContext): ReactScrollView =
    object : ReactScrollView(context) {
      override fun onTouchEvent(event: MotionEvent): Boolean = falseIfItFails { super.onTouchEvent(event) }
    }
}

private class HorizontalManager : ReactHorizontalScrollViewManager() {
  override fun createViewInstance(context: ThemedReactContext): ReactHorizontalScrollView =
    object : ReactHorizontalScrollView(context) {
      override fun onTouchEvent(event: MotionEvent): Boolean = falseIfItFails { super.onTouchEvent(event) }
    }
}

private inline fun falseIfItFails(handleTouch: () -> Boolean): Boolean =
  try {
    handleTouch()
  } catch (error: IllegalArgumentException) {
    Log.w("SteadyScrollViews", error)
    false
  }
