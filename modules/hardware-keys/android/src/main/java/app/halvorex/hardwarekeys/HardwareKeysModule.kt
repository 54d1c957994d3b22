package app.halvorex.hardwarekeys

import android.view.KeyEvent
import android.view.Window
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import java.lang.ref.WeakReference

private const val KEY_EVENT = "onHardwareKey"

/** Sees a window's keys before its views and the volume control do, whatever has the focus. */
private class KeyFilter(
  private val inner: Window.Callback,
  private val take: (KeyEvent) -> Boolean
) : Window.Callback by inner {
  override fun dispatchKeyEvent(event: KeyEvent): Boolean = take(event) || inner.dispatchKeyEvent(event)
}

/** Reports the chosen keys and keeps them from doing anything else. */
class HardwareKeysModule : Module() {
  @Volatile
  private var codes: Set<Int> = emptySet()

  @Volatile
  private var enabled = false

  private var filteredWindow: WeakReference<Window>? = null

  override fun definition() = ModuleDefinition {
    Name("HalvorexHardwareKeys")

    Events(KEY_EVENT)

    Function("setCodes") { wanted: List<Int> ->
      codes = wanted.toSet()
    }

    Function("setEnabled") { on: Boolean ->
      enabled = on
      filterWindow()
    }

    // An activity that was made anew has a new window.
    OnActivityEntersForeground {
      filterWindow()
    }

    OnDestroy {
      enabled = false
    }
  }

  /** The filter stays for the window's life: others may have wrapped it in turn. */
  private fun filterWindow() {
    val activity = appContext.currentActivity
    if (!enabled || activity == null) return
    activity.runOnUiThread {
      val window = activity.window
      val inner = window.callback
      if (inner != null && filteredWindow?.get() !== window) {
        window.callback = KeyFilter(inner) { event -> take(event) }
        filteredWindow = WeakReference(window)
      }
    }
  }

  /** The release is taken too, or the system would answer it with the volume's beep. */
  private fun take(event: KeyEvent): Boolean {
    if (!enabled || event.keyCode !in codes) return false
    if (event.action == KeyEvent.ACTION_DOWN) {
      sendEvent(KEY_EVENT, mapOf("keyCode" to event.keyCode, "repeat" to event.repeatCount))
    }
    return true
  }
}
