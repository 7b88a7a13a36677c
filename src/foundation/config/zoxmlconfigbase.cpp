/*
 * Builds an XML document from an asset's text and passes it to the derived class's ParseData,
 * turning exceptions into a logged false.
 */
#include "foundation/config/zoxmlconfigbase.h"

#include "diagnostics/zologman.h"
#include "engine/assets/textasset.h"

bool ZoXmlConfigBase::LoadData(const engine::TextAsset* asset)
{
    if (!asset)
        return false;
    // Changed once the document stands, so that the log tells unreadable XML from content that
    // ParseData rejects.
    const char* failure = "Load ";
    try
    {
        const engine::XmlDocument document(asset->Text());
        failure = "Parse Xml conf Error ";
        ParseData(document);
        return true;
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogError({failure, asset->Name(), " error: ", error.what()});
        return false;
    }
}
