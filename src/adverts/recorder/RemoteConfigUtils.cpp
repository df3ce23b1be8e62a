/*
 * Finds this game's close-risk number in a list of apps that the server hands out as Base64 text.
 * Init first loads the copy kept on disk, then waits until sending is allowed, fetches a fresh
 * list, overwrites the copy and loads it again. A failed request leaves the earlier value in
 * place.
 */
#include "adverts/recorder/RemoteConfigUtils.h"

#include "analytics/reports/Outbox.h"
#include "app/device/Platform.h"
#include "config/GlobalConfig.h"
#include "core/Encoding.h"
#include "core/http/HttpClient.h"
#include "engine/base/Json.h"
#include "engine/files/Files.h"

namespace adverts::recorder {

engine::Task<> RemoteConfigUtils::Init() {
  const std::string path = engine::Files::PersistentFolder() + "/remoteconfig.json";
  if (engine::Files::Exists(path)) Load(path);
  const std::string& server = config::GlobalConfig::Instance().ES_COLLECTOR_URL;
  if (server.empty()) co_return;
  co_await engine::Until(&analytics::Outbox::MaySend);
  core::HttpRequest request{.url = server + "/adpix.json", .timeout = 30};
  const core::HttpResponse answer = co_await core::HttpClient::Send(std::move(request));
  if (!answer.IsOk()) co_return;
  // Stored still encoded, since Load decodes what it reads.
  engine::Files::Write(path, answer.body);
  Load(path);
}

void RemoteConfigUtils::Load(const std::string& path) {
  engine::Guarded("the adverts' settings", [&] {
    const std::string text = core::Base64Decode(engine::Files::Read(path).value_or(""));
    for (const engine::Json& app : engine::Json::Parse(text, path)["android_apps"].Items()) {
      if (app["bundle_id"].AsString() != app::Platform::Instance().PackageName()) continue;
      s_closeRisk = app["close_risk"].AsInt();
      break;
    }
  });
  // Set even when the text couldn't be parsed or doesn't name this game; s_closeRisk then keeps
  // its former value.
  s_hasInit = true;
}

}  // namespace adverts::recorder
