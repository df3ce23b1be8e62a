#include "paint/Mistakes.h"

#include <algorithm>

namespace pack {

void Mistakes::Add(const std::string& file, int line, const std::string& reason) {
  Mistake mistake{file, line, reason};
  // A faulty look is met by every sprite that uses it, and one line says enough.
  if (std::find(m_lines.begin(), m_lines.end(), mistake) == m_lines.end()) m_lines.push_back(mistake);
}

std::vector<std::string> Mistakes::Lines() const {
  std::vector<Mistake> sorted = m_lines;
  std::sort(sorted.begin(), sorted.end());
  std::vector<std::string> lines;
  for (const Mistake& m : sorted) {
    lines.push_back(m.file + (m.line > 0 ? ":" + std::to_string(m.line) : "") + ": " + m.reason);
  }
  return lines;
}

}  // namespace pack
