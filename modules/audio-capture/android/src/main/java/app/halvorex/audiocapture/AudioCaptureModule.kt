package app.halvorex.audiocapture

import android.Manifest
import android.content.Context
import android.media.AudioManager
import android.media.MediaRecorder
import expo.modules.interfaces.permissions.Permissions
import expo.modules.kotlin.Promise
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

private const val CHUNK_EVENT = "onAudioChunk"

/** The microphone's samples as they are. Filtering them is left to `src/platform/media/microphone.ts`. */
class AudioCaptureModule : Module() {
  @Volatile
  private var capture: Capture? = null

  override fun definition() = ModuleDefinition {
    Name("HalvorexAudioCapture")

    Events(CHUNK_EVENT)

    AsyncFunction("requestPermissionAsync") { promise: Promise ->
      Permissions.askForPermissionsWithPermissionsManager(appContext.permissions, promise, Manifest.permission.RECORD_AUDIO)
    }

    Function("startStream") { stream: Int, sampleRate: Int, chunkMs: Int ->
      startCapture(stream, sampleRate, chunkMs)
    }

    Function("stopStream") { stream: Int ->
      stopCapture(stream)
    }

    Function("usedSource") {
      capture?.source ?: -1
    }

    OnDestroy {
      capture?.finish()
    }
  }

  private fun startCapture(stream: Int, sampleRate: Int, chunkMs: Int) {
    val previous = capture
    previous?.finish()
    previous?.report("Another part of the app took the microphone")
    val next = Capture(stream, sources(), sampleRate, chunkMs, previous) { body: Map<String, Any?> ->
      sendEvent(CHUNK_EVENT, body)
    }
    capture = next
    next.start()
  }

  private fun stopCapture(stream: Int) {
    val current = capture
    if (current != null && current.stream == stream) {
      current.finish()
    }
  }

  /** Best first. Voice recognition is the source that Android keeps free of gain control and noise suppression. */
  private fun sources(): List<Int> {
    val audio = appContext.reactContext?.getSystemService(Context.AUDIO_SERVICE) as? AudioManager
    val unprocessed = audio?.getProperty(AudioManager.PROPERTY_SUPPORT_AUDIO_SOURCE_UNPROCESSED) == "true"
    val common = listOf(MediaRecorder.AudioSource.VOICE_RECOGNITION, MediaRecorder.AudioSource.MIC)
    return if (unprocessed) listOf(MediaRecorder.AudioSource.UNPROCESSED) + common else common
  }
}
