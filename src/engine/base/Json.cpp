#include "engine/base/Json.h"

#include <cmath>
#include <iterator>
#include <nlohmann/json.hpp>

namespace engine {

// Text that counts its lines while the parser reads on. The parser looks one character ahead, so the line
// that counts is the one of the last character that was not a space.
struct LineCount {
  int line = 1, current = 1;
};
class CountedText {
 public:
  using iterator_category = std::input_iterator_tag;
  using value_type = char;
  using difference_type = std::ptrdiff_t;
  using pointer = const char*;
  using reference = const char&;
  CountedText(const char* at, LineCount* lines) : m_at(at), m_lines(lines) {}
  const char& operator*() const { return *m_at; }
  CountedText& operator++() {
    if (*m_at == '\n') {
      ++m_lines->current;
    } else if (*m_at != ' ' && *m_at != '\t' && *m_at != '\r') {
      m_lines->line = m_lines->current;
    }
    ++m_at;
    return *this;
  }
  CountedText operator++(int) {
    CountedText before = *this;
    ++*this;
    return before;
  }
  bool operator==(const CountedText& other) const { return m_at == other.m_at; }

 private:
  const char* m_at;
  LineCount* m_lines;
};

// Receives what the parser finds, in order.
class JsonBuilder {
 public:
  JsonBuilder(const LineCount& lines, std::string_view file) : m_lines(lines), m_file(file) {}

  bool null() { return Put({}); }
  bool boolean(bool value) { return Put(value); }
  bool number_integer(int64_t value) { return Put(value); }
  bool number_unsigned(uint64_t value) {
    return value <= uint64_t(INT64_MAX) ? Put(int64_t(value)) : Put(double(value));
  }
  bool number_float(double value, const std::string&) { return Put(value); }
  bool string(std::string& value) { return Put(std::move(value)); }
  bool binary(std::vector<uint8_t>&) { return false; }
  bool key(std::string& key) {
    m_keys.back() = std::move(key);
    return true;
  }
  bool start_object(size_t) { return Open(Json::Object()); }
  bool start_array(size_t) { return Open(Json::Array()); }
  bool end_object() { return Close(); }
  bool end_array() { return Close(); }
  bool parse_error(size_t, const std::string&, const nlohmann::detail::exception& error) {
    // "[json.exception.parse_error.101] parse error at line 2, column 1: ..."
    std::string reason = error.what();
    if (size_t colon = reason.find(": "); colon != std::string::npos) reason = reason.substr(colon + 2);
    throw JsonError(m_file, m_lines.line, reason);
  }

  Json result;

 private:
  bool Open(Json value) {
    if (m_open.size() >= 200) throw JsonError(m_file, m_lines.line, "nested too deeply");
    value.m_line = m_lines.line;
    m_open.push_back(std::move(value));
    m_keys.emplace_back();
    return true;
  }
  bool Close() {
    Json value = std::move(m_open.back());
    m_open.pop_back();
    m_keys.pop_back();
    Add(std::move(value));
    return true;
  }
  bool Put(Json value) {
    value.m_line = m_lines.line;
    Add(std::move(value));
    return true;
  }
  void Add(Json value) {
    if (m_open.empty()) {
      result = std::move(value);
    } else if (auto* object = std::get_if<Json::Object>(&m_open.back().m_value)) {
      object->emplace_back(std::move(m_keys.back()), std::move(value));
    } else {
      std::get<Json::Array>(m_open.back().m_value).push_back(std::move(value));
    }
  }

  const LineCount& m_lines;
  std::string m_file;
  std::vector<Json> m_open;
  std::vector<std::string> m_keys;
};

namespace {

const Json kNull;

nlohmann::ordered_json ToLibrary(const Json& value) {
  if (value.IsBool()) return value.AsBool();
  if (value.IsInt()) return value.AsInt();
  if (value.IsNumber()) return value.AsDouble();
  if (value.IsString()) return value.AsString();
  if (value.IsArray()) {
    auto array = nlohmann::ordered_json::array();
    for (const Json& item : value.Items()) array.push_back(ToLibrary(item));
    return array;
  }
  if (value.IsObject()) {
    nlohmann::ordered_json::object_t object;  // a list, which is searched when something comes in by its key
    object.reserve(value.Members().size());
    for (const auto& [key, item] : value.Members()) object.emplace_back(key, ToLibrary(item));
    return object;
  }
  return nullptr;
}

}  // namespace

JsonError::JsonError(const std::string& file, int line, const std::string& reason)
    : std::runtime_error(file + ":" + std::to_string(line) + ": " + reason), line(line), reason(reason) {}
JsonError::~JsonError() = default;

Json::Json() = default;
Json::Json(const Json& other) = default;
Json::Json(Json&& other) noexcept = default;
Json& Json::operator=(const Json& other) = default;
Json& Json::operator=(Json&& other) noexcept = default;
Json::~Json() = default;
Json::Json(bool value) : m_value(value) {}
Json::Json(int64_t value) : m_value(value) {}
Json::Json(double value) : m_value(value) {}
Json::Json(std::string value) : m_value(std::move(value)) {}
Json::Json(Array value) : m_value(std::move(value)) {}
Json::Json(Object value) : m_value(std::move(value)) {}
bool Json::operator==(const Json& other) const { return m_value == other.m_value; }

Json Json::Parse(std::string_view text, std::string_view file) {
  LineCount lines;
  JsonBuilder builder(lines, file);
  nlohmann::json::sax_parse(CountedText(text.data(), &lines), CountedText(text.data() + text.size(), &lines),
                            &builder, nlohmann::json::input_format_t::json, true, true);
  return std::move(builder.result);
}

std::string Json::Dump(int indent) const {
  return ToLibrary(*this).dump(indent, ' ', false, nlohmann::json::error_handler_t::replace);
}

bool Json::AsBool(bool fallback) const {
  const bool* value = std::get_if<bool>(&m_value);
  return value ? *value : fallback;
}

int64_t Json::AsInt(int64_t fallback) const {
  if (const int64_t* value = std::get_if<int64_t>(&m_value)) return *value;
  const double* value = std::get_if<double>(&m_value);
  return value && std::abs(*value) < 9.2e18 ? int64_t(*value) : fallback;
}

double Json::AsDouble(double fallback) const {
  if (const int64_t* value = std::get_if<int64_t>(&m_value)) return double(*value);
  const double* value = std::get_if<double>(&m_value);
  return value ? *value : fallback;
}

const std::string& Json::AsString() const {
  static const std::string kEmpty;
  const std::string* value = std::get_if<std::string>(&m_value);
  return value ? *value : kEmpty;
}

const Json::Array& Json::Items() const {
  static const Array kEmpty;
  const Array* value = std::get_if<Array>(&m_value);
  return value ? *value : kEmpty;
}

const Json::Object& Json::Members() const {
  static const Object kEmpty;
  const Object* value = std::get_if<Object>(&m_value);
  return value ? *value : kEmpty;
}

const Json* Json::Find(std::string_view key) const {
  for (const auto& [name, value] : Members()) {
    if (name == key) return &value;
  }
  return nullptr;
}

const Json& Json::operator[](std::string_view key) const {
  const Json* value = Find(key);
  return value ? *value : kNull;
}

Json& Json::Set(std::string_view key, Json value) {
  if (IsNull()) m_value = Object();
  auto& members = std::get<Object>(m_value);
  for (auto& [name, old] : members) {
    if (name == key) return old = std::move(value);
  }
  return members.emplace_back(std::string(key), std::move(value)).second;
}

void Json::Remove(std::string_view key) {
  if (auto* members = std::get_if<Object>(&m_value))
    std::erase_if(*members, [&](const auto& m) { return m.first == key; });
}

void Json::Append(Json value) {
  if (IsNull()) m_value = Array();
  std::get<Array>(m_value).push_back(std::move(value));
}

}  // namespace engine
