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
    /// False, with an error line, for a damaged file and one that ParseData throws at; false for none.
    bool LoadData(const engine::TextAsset* asset);

protected:
    virtual void ParseData(const engine::XmlDocument& document) = 0;
};
