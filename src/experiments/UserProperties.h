#pragma once
// What the server is told of the player and the phone, by which it chooses their groups: the phone's own
// facts, the ids under which it knows this install, and what the game says of the player.
#include "experiments/LocalTests.h"
#include "experiments/Memory.h"
#include "experiments/Words.h"

namespace experiments {

class UserProperties {
 public:
  explicit UserProperties(Memory& memory) : m_memory(memory) { ReadDeclared(); }

  void Fill(bool isUpgradeUser);  // at each start
  void Refresh();                 // what may have changed while the game was away
  LocalTests::Facts FactsForTests() const;
  void ReadDeclared();  // which properties there are
  bool IsDeclared(std::string_view name) const { return m_declared.find(name) != m_declared.end(); }

  // --- each returns whether anything has changed, and saves nothing yet ---
  bool Set(std::string_view key, const Json& value) { return m_memory.shared.Set(key, value); }
  bool SetOnce(std::string_view key, const std::string& value);  // the first one stays
  // One that isn't declared, or with such a value, is ignored. True also for a value that is there already.
  bool SetCustom(std::string_view name, Json value, CustomUserProperties::ContentType type);
  CustomUserProperties Custom() const;

  // --- requests ---
  struct Due {
    const keys::UserProperty* property;
    Json value;
  };
  std::vector<Due> GetDue() const;
  bool IsNewToServer(const std::vector<Due>& due) const;
  void ServerHas(const std::vector<Due>& due);

 private:
  const Json& Value(const keys::UserProperty& property) const;
  Json OfServer() const;  // what it was told until now
  Memory& m_memory;
  std::map<std::string, CustomAudiencePropertyMeta, std::less<>> m_declared;
};

}  // namespace experiments
