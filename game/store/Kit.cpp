/*
 * Brings a kit's answers and prices into the forms that the adapters work with.
 */
#include "game/store/Kit.h"

#include <nlohmann/json.hpp>

namespace korvalt {

JsonRecord recordOf(const host::NativeValue& value) {
    // Without named fields, the answer is taken as JSON text.
    if (!value.is<host::NativeFields>()) return JsonRecord(value.text());
    nlohmann::json record = nlohmann::json::object();
    for (const auto& [name, field] : value.fields()) {
        if (field.is<double>())
            record[name] = field.number();
        else if (field.is<bool>())
            record[name] = field.flag();
        else
            record[name] = field.text();
    }
    return JsonRecord::of(record);
}

nlohmann::json plain(double number) {
    // 5.0 is cut to 5 and still equal, so it becomes an integer. 4.99 is cut to 4, which differs,
    // so it stays as it is.
    const auto whole = static_cast<std::int64_t>(number);
    return static_cast<double>(whole) == number ? nlohmann::json(whole) : nlohmann::json(number);
}

}  // namespace korvalt
