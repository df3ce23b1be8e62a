#include "config/posters/PosterBase.h"

namespace config {

const engine::Json& PosterBase::Value(std::string_view key) const {
  static const engine::Json none;
  const engine::Json* topic = IsTopicArchived ? nullptr : RemoteTopics::Current().GetTopic(PosterName);
  return topic ? (*topic)[key] : none;
}

int PosterBase::GetIntValue(std::string_view key, int defaultValue) const {
  const int64_t value = Value(key).AsInt(defaultValue);
  return value == int(value) ? int(value) : defaultValue;
}

bool PosterBase::GetBoolValue(std::string_view key, bool defaultValue) const {
  return Value(key).AsBool(defaultValue);
}

std::string PosterBase::GetStringValue(std::string_view key, std::string_view defaultValue) const {
  const engine::Json& value = Value(key);
  return value.IsString() ? value.AsString() : std::string(defaultValue);
}

}  // namespace config
