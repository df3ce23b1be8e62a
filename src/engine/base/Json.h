#pragma once
// A JSON value that remembers the line it came from, so that a mistake in a content file can be named
// exactly. Objects keep the order of their keys.
#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace engine {

// What is wrong with a text or with a value read from it: "<file>:<line>: <reason>".
class JsonError : public std::runtime_error {
 public:
  JsonError(const std::string& file, int line, const std::string& reason);
  ~JsonError() override;
  JsonError In(const std::string& file) const { return {file, line, reason}; }  // once the file is known
  const int line;
  const std::string reason;
};

class Json {
 public:
  using Array = std::vector<Json>;
  using Object = std::vector<std::pair<std::string, Json>>;

  Json();
  Json(const Json& other);
  Json(Json&& other) noexcept;
  Json& operator=(const Json& other);
  Json& operator=(Json&& other) noexcept;
  ~Json();
  Json(std::nullptr_t) : Json() {}
  Json(bool value);
  Json(int value) : Json(int64_t(value)) {}
  Json(int64_t value);
  Json(uint32_t value) : Json(int64_t(value)) {}
  Json(double value);
  Json(const char* value) : Json(std::string(value)) {}
  Json(std::string_view value) : Json(std::string(value)) {}
  Json(std::string value);
  Json(Array value);
  Json(Object value);

  // Throws JsonError. Comments (// and /* */) are allowed, as our own files use them.
  static Json Parse(std::string_view text, std::string_view file = "json");
  std::string Dump(int indent = -1) const;  // on one line when negative

  bool IsNull() const { return m_value.index() == 0; }
  bool IsBool() const { return std::holds_alternative<bool>(m_value); }
  bool IsInt() const { return std::holds_alternative<int64_t>(m_value); }
  bool IsNumber() const { return IsInt() || std::holds_alternative<double>(m_value); }
  bool IsString() const { return std::holds_alternative<std::string>(m_value); }
  bool IsArray() const { return std::holds_alternative<Array>(m_value); }
  bool IsObject() const { return std::holds_alternative<Object>(m_value); }

  // The value as that kind, or the fallback when it is of another.
  bool AsBool(bool fallback = false) const;
  int64_t AsInt(int64_t fallback = 0) const;  // a fraction is cut off; out of range gives the fallback
  double AsDouble(double fallback = 0) const;
  const std::string& AsString() const;  // empty when it is no text
  const Array& Items() const;           // empty when it is no array
  const Object& Members() const;        // empty when it is no object

  const Json* Find(std::string_view key) const;        // null when it has no such member
  const Json& operator[](std::string_view key) const;  // the null value when it has no such member
  Json& Set(std::string_view key, Json value);  // makes an object of a null; replaces a member of that key
  void Remove(std::string_view key);
  void Append(Json value);  // makes an array of a null

  int Line() const { return m_line; }                                     // 0 when it was not read from text
  Json&& AtLine(int line) && { return m_line = line, std::move(*this); }  // for one made from another
  bool operator==(const Json& other) const;

 private:
  friend class JsonBuilder;
  std::variant<std::monostate, bool, int64_t, double, std::string, Array, Object> m_value;
  int m_line = 0;
};

}  // namespace engine
