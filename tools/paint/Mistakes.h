#pragma once
// What is wrong with the content. Packing goes on after a mistake, so that one run shows all of them.
#include <string>
#include <vector>

#include "engine/base/Json.h"

namespace pack {

class Mistakes {
 public:
  void Add(const std::string& file, int line, const std::string& reason);  // line 0: the file as a whole
  // Runs the body; what it throws is a mistake in this file. False when it threw.
  template <class Body>
  bool Catch(const std::string& file, Body&& body) {
    try {
      body();
      return true;
    } catch (const engine::JsonError& e) {
      Add(file, e.line, e.reason);
    } catch (const std::exception& e) {
      Add(file, 0, e.what());
    }
    return false;
  }
  bool IsEmpty() const { return m_lines.empty(); }
  // "<file>:<line>: <reason>", by file and line.
  std::vector<std::string> Lines() const;

 private:
  struct Mistake {
    std::string file;
    int line;
    std::string reason;
    auto operator<=>(const Mistake&) const = default;
  };
  std::vector<Mistake> m_lines;
};

}  // namespace pack
