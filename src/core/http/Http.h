#pragma once
// Single requests for a text. An answer that doesn't come in time is an empty text and a warning.
#include <map>
#include <string>

#include "engine/loop/Task.h"

namespace core::Utility::Http {

// Real seconds. Throws std::runtime_error when the server can't be reached.
engine::Task<std::string> Get(std::string url, float timeout = 5, engine::CancelToken owner = {});
// A form: its text as it stands, or its fields.
engine::Task<std::string> Post(std::string url, std::string postData, float timeout = 5,
                               engine::CancelToken owner = {});
engine::Task<std::string> Post(std::string url, std::map<std::string, std::string> formFields,
                               float timeout = 5, engine::CancelToken owner = {});

}  // namespace core::Utility::Http
