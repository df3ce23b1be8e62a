#pragma once
// Racers as one text: parts joined by ";", their values by "|".
//
//   for (const std::string& part : SplitText(text, ';')) {
//     RacerText racer(part);
//     int type = racer.Int(); std::string name = racer.Text();
//
// What is kept so of a race is read when it is first asked for, or when another text has taken its place:
//
//   StoredRound<WaterRaceRound> m_round;
//   m_round.Read(User::Instance().WaterRaceAIsConvertStr).Robots
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/time/TimeUtils.h"
#include "engine/base/Guard.h"

namespace activities {

std::vector<std::string> SplitText(std::string_view text, char separator);  // empty pieces keep their place

class RacerText {
 public:
  explicit RacerText(std::string_view part) : m_values(SplitText(part, '|')) {}
  size_t Count() const { return m_values.size(); }
  std::string Text();  // the next value; empty when there are no more
  int64_t Long();      // throws config::DataError when it is no number
  int Int() { return int(Long()); }
  int IntOr0();  // also when it is missing, or no number

 private:
  std::vector<std::string> m_values;
  size_t m_at = 0;
};

// With ToText() and ReadText(text, now); one that can't be read is as new.
template <class TRound>
class StoredRound {
 public:
  template <class Kept>
  TRound& Read(const Kept& kept) const {
    if (m_round && m_text == kept.Get()) return *m_round;
    m_text = kept.Get();
    auto round = std::make_unique<TRound>();
    const auto read = [&] { round->ReadText(m_text, core::TimeUtils::GetTotalSecondsFromAppTime()); };
    if (!m_text.empty() && !engine::Guarded("race", read)) round = std::make_unique<TRound>();
    m_round = std::move(round);
    return *m_round;
  }
  template <class Kept>
  void Write(Kept& kept) {
    kept = m_text = m_round->ToText();
  }

 private:
  mutable std::unique_ptr<TRound> m_round;
  mutable std::string m_text;
};

}  // namespace activities
