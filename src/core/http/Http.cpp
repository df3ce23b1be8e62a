/*
 * Builds requests for HttpClient and turns its answers into a text or an exception. All variants
 * end in SendWebRequest, which decides between the three outcomes: timeout, success and failure.
 * Arguments are taken by value and moved on, so the running task doesn't depend on the caller's
 * strings.
 */
#include "core/http/Http.h"

#include <stdexcept>

#include "core/FrameworkLog.h"

namespace core::Utility::Http {
namespace {

engine::Task<std::string> SendWebRequest(HttpRequest request, engine::CancelToken owner) {
  // Copied because the request is moved away before the messages need its address.
  std::string url = request.url;
  HttpResponse response = co_await HttpClient::Send(std::move(request), owner);
  // Tested before success and failure, so a timeout never throws. By the result alone a caller
  // can't tell it from an empty body.
  if (response.isTimeout) {
    FrameworkLog::Warning("HttpPost " + url + " be canceled!");
    co_return std::string();
  }
  if (response.IsOk()) co_return std::move(response.body);
  // No error text means that the server did answer, so its status is what there is to report.
  if (response.error.empty()) response.error = "Http status code: " + std::to_string(response.status);
  throw std::runtime_error(url + ": " + response.error);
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
    // The fields a = "1" and b = "x y" give a=1&b=x%20y. Names and values are encoded singly, so
    // that a & or = inside them doesn't split the form.
    form += (form.empty() ? "" : "&") + UrlEncode(name) + "=" + UrlEncode(value);
  }
  return Post(std::move(url), std::move(form), timeout, owner);
}

engine::Task<std::string> Post(std::string url, std::vector<HttpFormPart> formData, float timeout,
                               engine::CancelToken owner) {
  return SendWebRequest({.url = std::move(url), .form = std::move(formData), .timeout = timeout}, owner);
}

}  // namespace core::Utility::Http
