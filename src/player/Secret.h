#pragma once
// A text that must not lie open in the preferences: a session, a password. It is encrypted with a key of this
// device, which a file holds that only its owner can read.
#include <string>

#include "db/Prefs.h"

namespace player {

class Secret : public db::PrefsDataBase {
 public:
  Secret(db::PrefsDB* store, const char* key, std::string start = {});
  const std::string& Get() const { return m_value; }
  operator const std::string&() const { return m_value; }
  Secret& operator=(std::string value);
  void Reset() override { *this = m_start; }
  void Save() override;

 private:
  const std::string m_start;
  std::string m_value;
};

}  // namespace player
