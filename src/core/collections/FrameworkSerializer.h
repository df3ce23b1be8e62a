/*
 * Puts a head of four bytes, three of GetHeader() and the version, before data of type T and
 * leaves the rest to the callback registered for that version. Writing sends the head out and then
 * calls the callback; reading takes the head off first, so a callback gets the stream right behind
 * it. The three maps are independent: a version can be readable without being writable. Callbacks
 * have to be registered before the first call that needs them.
 */
#pragma once
// The game doesn't use this yet.
// One kind of file: three bytes that name it, its version, and what that version's writer puts behind them.
// The newest version is written, every one is read.
#include <any>
#include <functional>
#include <istream>
#include <map>
#include <ostream>
#include <string>

#include "core/FrameworkException.h"

namespace core {

template <class T>
class FrameworkSerializer {
 public:
  using SerializeCallback = std::function<bool(std::ostream&, const T&)>;
  using DeserializeCallback = std::function<T(std::istream&)>;
  using TryGetValueCallback = std::function<bool(std::istream&, const std::string& key, std::any& value)>;
  virtual ~FrameworkSerializer() = default;

  void RegisterSerializeCallback(uint8_t version, SerializeCallback callback) {
    m_serialize[version] = Checked(std::move(callback), "Serialize callback is invalid.");
  }
  void RegisterDeserializeCallback(uint8_t version, DeserializeCallback callback) {
    m_deserialize[version] = Checked(std::move(callback), "Deserialize callback is invalid.");
  }
  void RegisterTryGetValueCallback(uint8_t version, TryGetValueCallback callback) {
    m_tryGetValue[version] = Checked(std::move(callback), "Try get value callback is invalid.");
  }

  bool Serialize(std::ostream& stream, const T& data) {
    if (m_serialize.empty()) throw FrameworkException("No serialize callback registered.");
    // The map is sorted by version, so its last key is the newest: with 1, 2 and 5 registered this
    // writes 5.
    return Serialize(stream, data, m_serialize.rbegin()->first);
  }
  bool Serialize(std::ostream& stream, const T& data, uint8_t version) {
    auto callback = m_serialize.find(version);
    // Looked up before any output, so an unknown version leaves the stream untouched. When the
    // callback returns false, the head is already written.
    if (callback == m_serialize.end()) FailVersion("Serialize", version);
    stream << GetHeader().substr(0, 3) << char(version);
    return callback->second(stream, data);
  }
  T Deserialize(std::istream& stream) {
    std::string header = GetHeader().substr(0, 3), current = ReadHeader(stream);
    if (current != header) {
      throw FrameworkException("Header is invalid, need '" + header + "', current '" + current + "'");
    }
    // Behind the end get() gives -1, which becomes version 255.
    uint8_t version = uint8_t(stream.get());
    auto callback = m_deserialize.find(version);
    if (callback == m_deserialize.end()) FailVersion("Deserialize", version);
    return callback->second(stream);
  }
  // One named value. False for a file of another kind, or of a version that can't tell.
  bool TryGetValue(std::istream& stream, const std::string& key, std::any& value) {
    // Cleared first, so that a failed call doesn't leave the value of an earlier one.
    value.reset();
    if (ReadHeader(stream) != GetHeader().substr(0, 3)) return false;
    auto callback = m_tryGetValue.find(uint8_t(stream.get()));
    return callback != m_tryGetValue.end() && callback->second(stream, key, value);
  }

 protected:
  virtual std::string GetHeader() const = 0;  // at least three bytes

 private:
  template <class Callback>
  static Callback Checked(Callback callback, const char* otherwise) {
    // An empty function is refused here, not when the first file of its version comes along.
    if (!callback) throw FrameworkException(otherwise);
    return callback;
  }
  static std::string ReadHeader(std::istream& stream) {
    std::string header;
    for (int i = 0; i < 3; ++i) header += char(stream.get());  // 255 behind the end
    return header;
  }
  [[noreturn]] static void FailVersion(const char* what, int version) {
    throw FrameworkException(std::string(what) + " callback '" + std::to_string(version) + "' is not exist.");
  }

  std::map<uint8_t, SerializeCallback> m_serialize;
  std::map<uint8_t, DeserializeCallback> m_deserialize;
  std::map<uint8_t, TryGetValueCallback> m_tryGetValue;
};

}  // namespace core
