#pragma once
// The game doesn't use this yet: HttpClient.h asks its servers.
// Single requests for a text. An answer that doesn't come in time is an empty text and a warning.
#include <map>
#include <string>
#include <vector>

#include "core/http/HttpClient.h"

namespace core::Utility::Http {

// Real seconds. Throws std::runtime_error when the server can't be reached or refuses.
engine::Task<std::string> Get(std::string url, float timeout = 5, engine::CancelToken owner = {});
// A form: its text as it stands, its fields, or parts that may be whole files.
engine::Task<std::string> Post(std::string url, std::string postData, float timeout = 5,
                               engine::CancelToken owner = {});
engine::Task<std::string> Post(std::string url, std::map<std::string, std::string> formFields,
                               float timeout = 5, engine::CancelToken owner = {});
engine::Task<std::string> Post(std::string url, std::vector<HttpFormPart> formData, float timeout = 5,
                               engine::CancelToken owner = {});

}  // namespace core::Utility::Http
