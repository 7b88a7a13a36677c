#pragma once

#include "engine/core/counted.h"
#include "engine/services/xml.h"

namespace engine
{
class TextAsset;
}

/// A configuration that is read from an XML file.
class ZoXmlConfigBase : public engine::Counted
{
public:
    /// Reads the configuration. False without a file, and for a damaged one, which is logged.
    bool LoadData(const engine::TextAsset* asset);

protected:
    virtual void ParseData(const engine::XmlDocument& document) = 0;
};
