package app.halvorex.audiocapture

import android.annotation.SuppressLint
import android.media.AudioFormat
import android.media.AudioRecord
import android.os.Process
import android.util.Log
import expo.modules.kotlin.jni.NativeArrayBuffer
import java.nio.ByteBuffer
import java.nio.ByteOrder

private const val BYTES_PER_SAMPLE = 2
private const val HANDOVER_MS = 1000L

/** One stream. Only its own thread touches the recorder, so that none is released in the middle of a read. */
class Capture(
  val stream: Int,
  private val sources: List<Int>,
  private val sampleRate: Int,
  private val chunkMs: Int,
  private var previous: Thread?,
  private val send: (Map<String, Any?>) -> Unit
) : Thread("HalvorexAudioCapture") {
  /** The audio source in use, or -1. */
  @Volatile
  var source: Int = -1
    private set

  @Volatile
  private var wanted = true

  /** The microphone is free one chunk later at most. */
  fun finish() {
    wanted = false
  }

  fun report(error: String) {
    try {
      send(mapOf<String, Any?>("stream" to stream, "error" to error))
    } catch (failure: Exception) {
      Log.w("HalvorexAudioCapture", error, failure)
    }
  }

  override fun run() {
    var recorder: AudioRecord? = null
    try {
      Process.setThreadPriority(Process.THREAD_PRIORITY_AUDIO)
      // Before Android 10 a second recorder can't start while the first one runs.
      previous?.join(HANDOVER_MS)
      previous = null
      if (wanted) {
        val opened = openFirstSource()
        recorder = opened
        source = opened.audioSource
        deliver(opened)
      }
    } catch (failure: Exception) {
      report(failure.message ?: failure.toString())
    } finally {
      source = -1
      recorder?.release()
    }
  }

  private fun openFirstSource(): AudioRecord {
    for (candidate in sources) {
      val recorder = tryToRecord(candidate)
      if (recorder != null) {
        return recorder
      }
    }
    throw IllegalStateException("The microphone did not open")
  }

  @SuppressLint("MissingPermission")
  private fun tryToRecord(candidate: Int): AudioRecord? {
    val channels = AudioFormat.CHANNEL_IN_MONO
    val encoding = AudioFormat.ENCODING_PCM_16BIT
    // A whole second, so that a stalled thread loses nothing: a lost sample would shorten a flight time.
    val bufferBytes = maxOf(AudioRecord.getMinBufferSize(sampleRate, channels, encoding), sampleRate * BYTES_PER_SAMPLE)
    val recorder = try {
      AudioRecord(candidate, sampleRate, channels, encoding, bufferBytes)
    } catch (unsupported: IllegalArgumentException) {
      return null
    }
    try {
      recorder.startRecording()
      if (recorder.recordingState == AudioRecord.RECORDSTATE_RECORDING) {
        return recorder
      }
    } catch (uninitialised: IllegalStateException) {
      Log.w("HalvorexAudioCapture", "Audio source $candidate did not start", uninitialised)
    }
    recorder.release()
    return null
  }

  private fun deliver(recorder: AudioRecord) {
    val rate = recorder.sampleRate
    val chunkBytes = rate * chunkMs / 1000 * BYTES_PER_SAMPLE
    var startSample = 0L
    while (wanted) {
      // A new one each time: JavaScript reads this very memory, and does so later.
      val buffer = ByteBuffer.allocateDirect(chunkBytes).order(ByteOrder.nativeOrder())
      val bytes = recorder.read(buffer, chunkBytes, AudioRecord.READ_BLOCKING)
      if (bytes <= 0) {
        throw IllegalStateException("Reading the microphone failed with $bytes")
      }
      send(
        mapOf<String, Any?>(
          "stream" to stream,
          "pcm" to NativeArrayBuffer(buffer),
          "count" to bytes / BYTES_PER_SAMPLE,
          "startSample" to startSample.toDouble(),
          "rate" to rate
        )
      )
      startSample += bytes / BYTES_PER_SAMPLE
    }
  }
}
