/*
 * Runs WebSocket connections on one worker thread, started with the first of them. A WebSocket
 * shares a Link with the worker: Send appends to its out list, Take removes from its in list, and
 * the destructor raises a flag. Each of these but Take wakes the worker, which then connects new
 * links, looks through all of them for work and drops those that have ended. The library's events
 * come back through OnEvent, which turns them into news. Connections are handled on the worker's
 * thread; other threads leave their wishes in the Link.
 */
#include "core/http/WebSocket.h"

#include <libwebsockets.h>
#include <openssl/err.h>
#include <openssl/pem.h>
#include <openssl/ssl.h>

#include <atomic>
#include <deque>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

#include "core/http/RootCertificates.h"

namespace core {

static void Trust(SSL_CTX* context, const std::string& certificates) {
  BIO* pem = BIO_new_mem_buf(certificates.data(), int(certificates.size()));
  // The store takes a reference of its own to each certificate, so the one from reading is freed
  // here.
  while (X509* each = PEM_read_bio_X509(pem, nullptr, nullptr, nullptr)) {
    X509_STORE_add_cert(SSL_CTX_get_cert_store(context), each);
    X509_free(each);
  }
  BIO_free(pem);
  // Left in this thread's queue, it could be taken for the failure of a later TLS call.
  ERR_clear_error();  // the end of the list counts as one
}

// Held by the WebSocket and by the worker's list, so it outlives its WebSocket until the
// connection has ended. The library knows it by a bare pointer.
struct WebSocket::Link {
  std::string address;
  lws_retry_bo_t silence{};
  std::atomic<bool> isGivenUp = false;

  std::mutex mutex;  // guards the two lists
  std::deque<std::string> out;
  std::deque<News> in;

  lws* connection = nullptr;  // from here on the worker's own
  bool isOpen = false, isClosing = false, hasEnded = false;

  void Tell(News::Kind kind, std::string text = {}) {
    std::lock_guard lock(mutex);
    in.push_back({kind, std::move(text)});
  }
  void End(const char* why) {
    // Several events can report the same end; the first gives the reason and the others are
    // ignored.
    if (std::exchange(hasEnded, true)) return;
    Tell(News::Ended, why ? why : "");
    if (connection) lws_set_opaque_user_data(connection, nullptr);  // nothing more is heard of it
  }
};

// One thread for all connections.
class WebSocketWorker {
 public:
  using Link = WebSocket::Link;
  static WebSocketWorker& Instance() {
    static WebSocketWorker worker;
    return worker;
  }
  void Add(std::shared_ptr<Link> link) {
    {
      std::lock_guard lock(m_mutex);
      m_new.push_back(std::move(link));
    }
    Wake();
  }
  // The one call to the library made from other threads: it brings lws_service back, so that the
  // loop looks at the lists and flags.
  void Wake() { lws_cancel_service(m_context); }

 private:
  WebSocketWorker() {
    static const lws_protocols protocols[] = {{"", &OnEvent, 0, 65536, 0, nullptr, 0}, {}};
    lws_set_log_level(0, nullptr);
    lws_context_creation_info info{};
    info.port = CONTEXT_PORT_NO_LISTEN;
    info.protocols = protocols;
    info.options = LWS_SERVER_OPTION_DO_SSL_GLOBAL_INIT;
    info.gid = info.uid = -1;
    info.http_proxy_address = "";  // that of the environment would be asked for this machine, too
    m_context = lws_create_context(&info);
    if (!m_context) throw std::runtime_error("connections can't be made");
    m_thread = std::thread([this] { Run(); });
  }
  ~WebSocketWorker() {
    // The flag comes before the wake, or the loop could go back to waiting. The context goes last,
    // as the thread uses it until joined.
    m_ends = true;
    Wake();
    m_thread.join();
    lws_context_destroy(m_context);
  }

  void Run() {
    while (!m_ends && lws_service(m_context, 0) >= 0) {
      std::vector<std::shared_ptr<Link>> added;
      {
        std::lock_guard lock(m_mutex);
        // Taken over in one swap, so that a slow name lookup in Connect doesn't hold the lock and
        // block Add.
        added.swap(m_new);
      }
      for (auto& link : added) {
        m_links.push_back(link);
        Connect(*link);
      }
      for (auto& link : m_links) LookAfter(*link);
      std::erase_if(m_links, [](const auto& link) { return link->hasEnded; });
    }
  }

  // A name is looked up here, too, which may take its time.
  void Connect(Link& link) {
    // Parsing cuts up the text in place, and host and path point into it, so the copy has to last
    // until the connection is asked for.
    std::string copy = link.address;
    const char *scheme = "", *host = "", *path = "";
    int port = 0;
    if (link.isGivenUp) return link.End("given up");
    if (lws_parse_uri(copy.data(), &scheme, &host, &port, &path) != 0) return link.End("no address");
    const bool isSecure = std::string_view(scheme) == "wss";
    const std::string where = "/" + std::string(path), name = std::string(host) + ":" + std::to_string(port);
    lws_client_connect_info to{};
    to.context = m_context;
    to.address = host, to.port = port, to.path = where.c_str();
    to.host = to.origin = name.c_str();
    to.ssl_connection = isSecure ? LCCSCF_USE_SSL : 0;
    to.local_protocol_name = "";
    to.opaque_user_data = &link;
    to.pwsi = &link.connection;
    // Kept by pointer, so the policy lives in the Link rather than on this stack.
    to.retry_and_idle_policy = &link.silence;
    // The error event may already have ended the link with a better reason; End then keeps that
    // one.
    if (!lws_client_connect_via_info(&to)) link.End("no connection");
  }

  static void LookAfter(Link& link) {
    if (!link.connection || link.hasEnded) return;
    if (link.isGivenUp) {
      // Done once, as a new timeout in each round would put off the closing. The end itself
      // arrives later as an event.
      if (!std::exchange(link.isClosing, true))
        lws_set_timeout(link.connection, PENDING_TIMEOUT_CLOSE_SEND, LWS_TO_KILL_ASYNC);
    } else if (std::lock_guard lock(link.mutex); link.isOpen && !link.out.empty()) {
      // Just asks for a turn; the library says through the writeable event when sending is
      // possible.
      lws_callback_on_writable(link.connection);
    }
  }

  static void SendNext(lws* connection, Link& link) {
    std::string next;
    {
      std::lock_guard lock(link.mutex);
      if (link.out.empty()) return;
      next = std::move(link.out.front());
      link.out.pop_front();
      // One message goes out for each writeable event, so a further one is requested while any are
      // left.
      if (!link.out.empty()) lws_callback_on_writable(connection);
    }
    // Taken before the room is added: for 5 bytes the buffer holds LWS_PRE + 5, and 5 are sent
    // from position LWS_PRE.
    const size_t size = next.size();
    next.insert(0, LWS_PRE, '\0');  // room for its head
    lws_write(connection, reinterpret_cast<unsigned char*>(next.data()) + LWS_PRE, size, LWS_WRITE_BINARY);
  }

  static int OnEvent(lws* connection, lws_callback_reasons reason, void* user, void* data, size_t size) {
    // Comes while the TLS context is set up, with that context in user, and so is handled before
    // any link is looked for.
    if (reason == LWS_CALLBACK_OPENSSL_LOAD_EXTRA_CLIENT_VERIFY_CERTS)
      Trust(static_cast<SSL_CTX*>(user), RootCertificates());
    auto* link = connection ? static_cast<Link*>(lws_get_opaque_user_data(connection)) : nullptr;
    if (!link) return 0;
    switch (reason) {
      case LWS_CALLBACK_CLIENT_ESTABLISHED:
        link->isOpen = true;
        link->Tell(WebSocket::News::Opened);
        break;
      case LWS_CALLBACK_CLIENT_RECEIVE:
        link->Tell(WebSocket::News::Data, std::string(static_cast<char*>(data), size));
        break;
      case LWS_CALLBACK_CLIENT_WRITEABLE:
        SendNext(connection, *link);
        break;
      case LWS_CALLBACK_CLIENT_CONNECTION_ERROR:
        link->End(static_cast<char*>(data));
        break;
      case LWS_CALLBACK_CLIENT_CLOSED:
      case LWS_CALLBACK_WSI_DESTROY:
        link->End("closed");
        break;
      default:
        break;
    }
    return 0;
  }

  lws_context* m_context = nullptr;
  std::mutex m_mutex;
  std::vector<std::shared_ptr<Link>> m_new;  // guarded by the mutex
  // Touched by the worker's thread alone, hence without the lock.
  std::vector<std::shared_ptr<Link>> m_links;
  std::atomic<bool> m_ends = false;
  std::thread m_thread;  // last: it uses all of the above
};

WebSocket::WebSocket(const std::string& address, int longestSilence) : m_link(std::make_shared<Link>()) {
  m_link->address = address;
  // With 30 seconds the ping is due after 20 and the hangup after 30. Both are set before Add,
  // after which the worker reads them.
  m_link->silence.secs_since_valid_ping = uint16_t(longestSilence * 2 / 3);  // it is asked then
  m_link->silence.secs_since_valid_hangup = uint16_t(longestSilence);
  WebSocketWorker::Instance().Add(m_link);
}

// Doesn't wait for the closing; messages still in the out list may never be sent.
WebSocket::~WebSocket() {
  m_link->isGivenUp = true;
  WebSocketWorker::Instance().Wake();
}

// May be called before the connection is open: the bytes wait in order until it is.
void WebSocket::Send(std::string bytes) {
  {
    std::lock_guard lock(m_link->mutex);
    m_link->out.push_back(std::move(bytes));
  }
  WebSocketWorker::Instance().Wake();
}

// Never waits for news: gives the oldest, or nothing.
std::optional<WebSocket::News> WebSocket::Take() {
  std::lock_guard lock(m_link->mutex);
  if (m_link->in.empty()) return {};
  News news = std::move(m_link->in.front());
  m_link->in.pop_front();
  return news;
}

}  // namespace core
