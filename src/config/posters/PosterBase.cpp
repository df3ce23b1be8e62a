/*
 * Reads settings from the topic of a poster, falls back to defaults, and tells listening posters
 * when their values are there. Each getter goes through Value, which yields a null value when
 * there is no topic, so the default comes out. Posters enter the list during static
 * initialization; the manager builds them from it, sorts them by name and later calls InitSuccess
 * on those that listen.
 */
#include "config/posters/PosterBase.h"

#include <algorithm>

#include "config/posters/PosterList.h"
#include "core/names/KnownNames.h"
#include "engine/base/Guard.h"

namespace config {

using engine::Json;

const Json* PosterBase::Topic() const {
  return IsTopicArchived ? nullptr : RemoteTopics::Current().GetTopic(PosterName);
}

const Json& PosterBase::Value(std::string_view key) const {
  // The key is checked before the topic is looked up, so this happens even while only defaults
  // hold.
  core::KnownNames::CheckSetting(key);
  static const Json none;
  const Json* topic = Topic();
  return topic ? (*topic)[key] : none;
}

int PosterBase::GetIntValue(std::string_view key, int defaultValue) const {
  const int64_t value = Value(key).AsInt(defaultValue);
  // A number that doesn't fit an int gives the default: 3000000000 would turn into -1294967296,
  // which differs from the value read.
  return value == int(value) ? int(value) : defaultValue;
}

bool PosterBase::GetBoolValue(std::string_view key, bool defaultValue) const {
  return Value(key).AsBool(defaultValue);
}

double PosterBase::GetFloatValue(std::string_view key, double defaultValue) const {
  return Value(key).AsDouble(defaultValue);
}

std::string PosterBase::GetStringValue(std::string_view key, std::string_view defaultValue) const {
  const Json& value = Value(key);
  return value.IsString() ? value.AsString() : std::string(defaultValue);
}

// Settings may have a comma after the last member.
static std::string WithoutLastCommas(std::string text) {
  bool isQuoted = false;
  size_t comma = std::string::npos;  // with nothing but space since
  for (size_t i = 0; i < text.size(); ++i) {
    const char c = text[i];
    if (isQuoted) {
      // The character after a backslash is skipped, so that \" doesn't end the string.
      if (c == '\\') ++i;
      isQuoted = c != '"';
      continue;
    }
    if (std::isspace(static_cast<unsigned char>(c))) continue;
    // In [1, 2, ] the second comma is still remembered at the bracket and is blanked; the first
    // was forgotten at the 2. A space in its place keeps the length, so i stays right.
    if ((c == '}' || c == ']') && comma != std::string::npos) text[comma] = ' ';
    comma = c == ',' ? i : std::string::npos;
    isQuoted = c == '"';
  }
  return text;
}

void PosterBase::ReadText(std::string_view text, std::string_view name,
                          const std::function<void(const Json&)>& read) {
  // Has to live until `read` returns, because the record takes its members there.
  const engine::PassOverUnknown newer;
  read(Json::Parse(WithoutLastCommas(std::string(text)), name));
}

bool PosterBase::ReadJson(std::string_view key, const std::function<void(const Json&)>& read) const {
  const std::string text = GetStringValue(key, "");
  if (text.empty()) return false;
  // Errors of the parser and of `read` both end here. The callers then drop what was read and use
  // their default.
  try {
    ReadText(text, key, read);
    return true;
  } catch (const engine::JsonError&) {
    return false;
  }
}

int PosterBase::Blank() const {
  constexpr int kNoTopic = 1024, kNoGroup = 2048;
  if (*ESKeyForBlank) core::KnownNames::CheckSetting(ESKeyForBlank);
  // A poster without a report key gives 1024 even when its topic is there.
  return *ESKeyForBlank && GotTopic() ? GetIntValue("blank", kNoGroup) : kNoTopic;
}

void PosterBaseForRemoteListener::InitSuccess() {
  // Has to come first: an archived poster never has a topic, so the next line would treat it as
  // one whose topic is missing.
  if (IsTopicArchived) return RemoteValueGet();
  if (!GotTopic()) return InitSuccessWhileCannotGetTopic();
  const auto values = [this] {
    const Json* topic = RemoteTopics::Current().GetTopic(PosterName);
    return topic ? *topic : Json();
  };
  // Stays null while the values are only those of the phone.
  const Json ofServer = IsRemoteValue() ? values() : Json();
  RemoteTopics::Current().WhenFetched(PosterName, [this, values, ofServer] {
    // The same values again cause no second call. After a start with local values, ofServer is
    // null, so the first topic with content counts as a change.
    if (values() != ofServer) RemoteValueGet();
  });
  ofServer.IsNull() ? InitSuccessUseLocalValue() : RemoteValueGet();
}

// ---------------------------------------------------------------- all of them

namespace {
std::vector<PosterBase& (*)()>& Listed() {
  // A static inside the function exists as soon as the first poster lists itself, whichever source
  // is initialized first. It holds functions, so listing builds no poster yet.
  static std::vector<PosterBase& (*)()> listed;
  return listed;
}
}  // namespace

std::vector<const PosterBase*> AllPosters() {
  std::vector<const PosterBase*> all;
  for (const auto& instance : Listed()) all.push_back(&instance());
  // The order of listing depends on static initialization, hence the sort. string_view compares
  // the letters; bare pointers would compare addresses.
  std::ranges::sort(all, {}, [](const PosterBase* poster) { return std::string_view(poster->PosterName); });
  return all;
}

bool PosterBaseManager::List(PosterBase& (*instance)()) {
  Listed().push_back(instance);
  return true;
}

// The list is taken over once, so a poster listed after this isn't in m_posters.
PosterBaseManager::PosterBaseManager() {
  for (const auto& instance : Listed()) m_posters.push_back(&instance());
  std::ranges::sort(m_posters, {},
                    [](const PosterBase* poster) { return std::string_view(poster->PosterName); });
}

void PosterBaseManager::MistrelInitSuccess() {
  for (PosterBase* poster : m_posters) {
    auto* listener = dynamic_cast<PosterBaseForRemoteListener*>(poster);
    if (listener) engine::Guarded(poster->PosterName, [&] { listener->InitSuccess(); });
  }
}

void PosterBaseManager::GetPosterBlank(Json& eventData) const {
  for (const PosterBase* poster : m_posters) {
    if (*poster->ESKeyForBlank) eventData.Set(poster->ESKeyForBlank, poster->Blank());
  }
}

}  // namespace config
