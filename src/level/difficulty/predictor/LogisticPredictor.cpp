/*
 * Computes a probability by logistic regression, in two steps that the caller joins.
 * EncodeFeatures turns a player's named features into plain numbers in the order of the model's
 * feature_names, and Predict weighs them, adds the bias and squeezes the sum into 0 to 1. Inputs
 * and weights belong together by index, so neither list may be reordered alone.
 */
#include "level/difficulty/predictor/LogisticPredictor.h"

#include <algorithm>
#include <cmath>

namespace level {
namespace {

const Feature* Find(const Features& row, std::string_view name) {
  const auto at = std::ranges::find(row, name, &Feature::name);
  return at == row.end() ? nullptr : &*at;
}

bool Has(const std::vector<std::string>& list, std::string_view name) {
  return std::ranges::find(list, name) != list.end();
}

// A feature that is absent or isn't a number gets the model's median for it. Keys and medians are
// parallel lists; a name beyond the end of the shorter one gives 0.
float NumberOf(const ModelMeta& model, const Features& row, const std::string& name) {
  const Feature* feature = Find(row, name);
  const double* number = feature ? std::get_if<double>(&feature->value) : nullptr;
  if (number) return float(*number);
  const size_t at = size_t(std::ranges::find(model.fill_median_keys, name) - model.fill_median_keys.begin());
  return at < std::min(model.fill_median_keys.size(), model.fill_median_values.size())
             ? model.fill_median_values[at]
             : 0;
}

// Splits an input's name into column and category: "country_DE" is 1 when the column "country"
// holds exactly "DE". The first column in cat_cols whose name and underscore begin the input's
// name is taken.
bool IsOfCategory(const ModelMeta& model, const Features& row, std::string_view name) {
  const auto column = std::ranges::find_if(
      model.cat_cols, [&](const std::string& each) { return name.starts_with(each + "_"); });
  if (column == model.cat_cols.end()) return false;
  const Feature* feature = Find(row, *column);
  const auto* text = feature ? std::get_if<std::optional<std::string>>(&feature->value) : nullptr;
  const std::string* value = text && *text ? &**text : nullptr;
  const std::string_view category = name.substr(column->size() + 1);
  // The catch-all category is 1 for a missing value, for a column without a list of categories,
  // and for a value that isn't in its list.
  if (category != "infrequent_sklearn") return value && *value == category;
  const auto known = std::ranges::find(model.ohe_categories, *column, &OheEntry::col);
  return !value || known == model.ohe_categories.end() || !Has(known->cats, *value);
}

}  // namespace

std::vector<float> ModelMeta::EncodeFeatures(const Features& row) const {
  std::vector<float> inputs;
  for (const std::string& name : feature_names) {
    // A name that isn't among the numeric columns is taken for a category and gives 1 or 0. Each
    // name yields one input, known or not, so the indexes stay in step with the weights.
    inputs.push_back(Has(numeric_cols, name) ? NumberOf(*this, row, name) : IsOfCategory(*this, row, name));
  }
  return inputs;
}

std::optional<float> LogisticPredictor::Predict(const std::vector<float>& inputs,
                                                const std::vector<float>& weights, float bias) {
  // A model whose weights don't fit its inputs gives no answer, as a sum over part of them would
  // look like a real one.
  if (inputs.empty() || inputs.size() != weights.size()) return {};
  double sum = bias;
  for (size_t i = 0; i < inputs.size(); ++i) sum += double(weights[i]) * inputs[i];
  const double rest = std::exp(-std::abs(sum));  // never too large to be held
  // Both forms are the same curve, written for either sign so that the exponent is never positive.
  // A sum of 2 gives 1 / 1.135, about 0.88, and -2 gives 0.135 / 1.135, about 0.12.
  return float(sum < 0 ? rest / (1 + rest) : 1 / (1 + rest));
}

}  // namespace level
