#pragma once

#include "action/data/zoactionmandata.h"
#include "engine/assets/jsonpacker.h"

#include <nlohmann/json.hpp>

/// Actions as an author writes them: the list, with its brackets.
inline engine::Ref<ZoActionManData> WrittenActions(const std::string& list)
{
    const auto json = nlohmann::json::parse("{\"Actions\": " + list + "}");
    const auto actions = engine::Make<ZoActionManData>();
    engine::JsonPacker fields(json);
    actions->Describe(fields);
    fields.Finish();
    return actions;
}
