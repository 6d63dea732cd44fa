package com.sarvo.network

import android.content.Context
import com.facebook.react.modules.network.OkHttpClientProvider
import java.io.File
import java.io.IOException
import java.util.Collections
import java.util.WeakHashMap
import java.util.concurrent.TimeUnit
import okhttp3.Cache
import okhttp3.Connection
import okhttp3.Interceptor
import okhttp3.Response
import okhttp3.ResponseBody.Companion.asResponseBody
import okhttp3.internal.connection.RealConnection
import okio.Buffer
import okio.ForwardingSource
import okio.buffer

/** Makes the HTTP client of React Native and Expo stop using dead connections. */
fun avoidDeadConnections(context: Context) {
  // React Native's own size and folder. All clients share this cache, as two caches can't use the same folder.
  val cache = Cache(File(context.cacheDir, "http-cache"), 10L * 1024 * 1024)
  OkHttpClientProvider.setOkHttpClientFactory {
    OkHttpClientProvider.createClientBuilder().cache(cache).addNetworkInterceptor(DeadConnections()).build()
  }
}

/**
 * All requests to a server share one connection. If it dies silently, for example when the phone changes cells, all
 * later requests would fail for a quarter of an hour, as cancelling a request doesn't close the connection. So the
 * connection gets no new requests once a request is cancelled after a time in which nothing arrived. It isn't closed:
 * if only the server was slow, the reply to an order would be lost, and the client would send the order a second time.
 *
 * The client's own `pingInterval` doesn't help: on a slow line the reply to a ping waits behind a download for a
 * minute, and the client then cancels that download.
 */
private class DeadConnections : Interceptor {
  private val heardAt = Collections.synchronizedMap(WeakHashMap<Connection, Long>())

  override fun intercept(chain: Interceptor.Chain): Response {
    val connection = chain.connection() ?: return chain.proceed(chain.request())

    fun <T> listen(receive: () -> T): T {
      val began = System.nanoTime()
      try {
        return receive().also { heardAt[connection] = System.nanoTime() }
      } catch (error: IOException) {
        val now = System.nanoTime()
        val silence = minOf(now - began, now - (heardAt[connection] ?: began))
        if (chain.call().isCanceled() && silence > DEAD_AFTER) {
          synchronized(connection) { (connection as RealConnection).noNewExchanges = true }
        }
        throw error
      }
    }

    val response = listen { chain.proceed(chain.request()) }
    val body = response.body ?: return response
    val source =
      object : ForwardingSource(body.source()) {
        override fun read(sink: Buffer, byteCount: Long): Long = listen { super.read(sink, byteCount) }
      }
    return response.newBuilder()
      .body(source.buffer().asResponseBody(body.contentType(), body.contentLength()))
      .build()
  }

  private companion object {
    /** A slow line can be silent for up to 16 seconds while it repeats lost data. */
    val DEAD_AFTER = TimeUnit.SECONDS.toNanos(20)
  }
}
