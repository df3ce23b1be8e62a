#include "core/http/Http.h"

#include <stdexcept>

#include "core/http/HttpClient.h"
#include "engine/base/Log.h"

namespace core::Utility::Http {
namespace {

engine::Task<std::string> SendWebRequest(HttpRequest request, engine::CancelToken owner) {
  std::string url = request.url;
  HttpResponse response = co_await HttpClient::Send(std::move(request), owner);
  if (response.isTimeout) {
    engine::LogWarning("HttpPost " + url + " be canceled!");
    co_return std::string();
  }
  if (!response.error.empty()) throw std::runtime_error(url + ": " + response.error);
  co_return std::move(response.body);
}

}  // namespace

engine::Task<std::string> Get(std::string url, float timeout, engine::CancelToken owner) {
  return SendWebRequest({.url = std::move(url), .timeout = timeout}, owner);
}

engine::Task<std::string> Post(std::string url, std::string postData, float timeout,
                               engine::CancelToken owner) {
  return SendWebRequest({.url = std::move(url),
                         .method = "POST",
                         .headers = {{"Content-Type", "application/x-www-form-urlencoded"}},
                         .body = std::move(postData),
                         .timeout = timeout},
                        owner);
}

engine::Task<std::string> Post(std::string url, std::map<std::string, std::string> formFields, float timeout,
                               engine::CancelToken owner) {
  std::string form;
  for (const auto& [name, value] : formFields) {
    form += (form.empty() ? "" : "&") + UrlEncode(name) + "=" + UrlEncode(value);
  }
  return Post(std::move(url), std::move(form), timeout, owner);
}

}  // namespace core::Utility::Http
