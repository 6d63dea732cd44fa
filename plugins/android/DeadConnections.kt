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

/** Gives this app's requests, React Native's and Expo's, a client that leaves dead connections. */
fun leaveDeadConnections(context: Context) {
  // Size and place are React Native's own, whose clients would each open the same folder.
  val cache = Cache(File(context.cacheDir, "http-cache"), 10L * 1024 * 1024)
  OkHttpClientProvider.setOkHttpClientFactory {
    OkHttpClientProvider.createClientBuilder().cache(cache).addNetworkInterceptor(DeadConnections()).build()
  }
}

/**
 * All requests to a server share one connection. One that dies in silence, as when the phone changes masts, would take
 * every later request along for a quarter of an hour, as giving a request up doesn't close it. So it gets no new ones
 * once a request is given up that waited while nothing at all came. It isn't closed: where only the server was slow,
 * the answer to an order would be lost, and the client would send the order a second time.
 *
 * The client's own `pingInterval` won't do: on a slow line the answer to a ping queues behind a download for a minute,
 * and the client then breaks off what is coming.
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
    /** A slow line is silent for up to 16 seconds while it makes good what got lost. */
    val DEAD_AFTER = TimeUnit.SECONDS.toNanos(20)
  }
}
