/*
 * Learns from one price text how money is written there, then writes other amounts the same way.
 * The constructor settles the value before it calls ReadDigits, which needs it to tell cents from
 * thousands. When no count of decimals fits, Write falls back to the currency and two decimals.
 */
#include "shop/wares/LocalPrice.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "core/utils/Texts.h"
#include "engine/base/Format.h"

namespace shop {

using engine::Format;

static constexpr const char* kDigits = "0123456789";

LocalPrice::LocalPrice(const IAPPriceStruct& told, float dollars) {
  float number = 0;
  core::Utils::TryGetCurrency(told.PriceString, dollars, m_currency, number);
  m_value = number;
  if (told.RealLocalPrice > 0) {
    m_value = told.RealLocalPrice;
    m_currency = told.IsoCurrencyCode;
  }
  ReadDigits(told.PriceString.empty() ? Format("${:.2f}", dollars) : told.PriceString);
}

// A point may stand before cents or between thousands: the number tells which.
void LocalPrice::ReadDigits(const std::string& written) {
  const size_t first = written.find_first_of(kDigits);
  if (first == std::string::npos) return;
  const size_t end = written.find_last_of(kDigits) + 1;
  std::string digits = written.substr(first, end - first);
  std::erase_if(digits, [](char c) { return c < '0' || c > '9'; });
  const double whole = std::strtod(digits.c_str(), nullptr);
  constexpr int kMostDecimals = 3;
  // For "1.234,50 €" and a value of 1234.5, the digits 123450 fit after two steps, within a
  // thousandth; the point is then "," and the separator ".".
  while (std::abs(whole / std::pow(10, m_decimals) - m_value) > m_value / 1000)
    if (++m_decimals > kMostDecimals) return;
  m_hasDigits = true;
  m_before = written.substr(0, first), m_after = written.substr(end);
  size_t endOfWhole = end;
  if (m_decimals > 0) {
    endOfWhole -= size_t(m_decimals) + 1;
    m_point = written[endOfWhole];
  }
  if (const size_t separator = written.find_first_not_of(kDigits, first); separator < endOfWhole)
    m_separator = written.substr(separator, written.find_first_of(kDigits, separator) - separator);
}

std::string LocalPrice::Write(double price) const {
  if (!m_hasDigits)
    return m_currency.empty() ? Format("{:.2f}", price) : Format("{} {:.2f}", m_currency, price);
  std::string digits = std::to_string(std::llround(price * std::pow(10, m_decimals)));
  // 0.05 with two decimals rounds to "5", padded to "005" so that a digit stands before the point.
  if (const size_t least = size_t(m_decimals) + 1; digits.size() < least)
    digits.insert(0, least - digits.size(), '0');
  size_t at = digits.size() - size_t(m_decimals);
  if (m_decimals > 0) digits.insert(at, m_point);
  // From right to left, so an insertion doesn't shift the places still to come: 1234567 becomes
  // 1,234,567. A sample like "4.99" teaches no separator, and then nothing is put in.
  for (; at > 3; at -= 3) digits.insert(at - 3, m_separator);
  return m_before + digits + m_after;
}

}  // namespace shop
