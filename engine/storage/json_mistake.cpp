#include "engine/storage/json_mistake.h"

#include <nlohmann/json.hpp>

std::string JsonMistake(std::string_view text)
{
    try {
        (void)nlohmann::json::parse(text);
        return "nothing is wrong";
    } catch (const nlohmann::json::exception& error) {
        return error.what();
    }
}
