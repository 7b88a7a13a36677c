#pragma once

#include <string>

/// What a deployment gives the program: signing keys, application ids, access tokens and addresses. They stand in a
/// file that is never part of the repository, as lines "NAME:VALUE", and are empty without it. Names are those of the
/// settings in platform.h and those that classes enter here; tools/webservice.py reads the same file. "CertificateFile"
/// names one beside it, with the certificates (PEM) of an authority to trust besides the system's own.
class BuildSettings
{
public:
    /// The program calls this before the first frame (`game --settings FILE`). Throws when the file cannot be read.
    static void Load(const std::string& path);

    /// At namespace scope beside the class that has the setting.
    static bool Enter(const std::string& name, std::string& setting);
    /// Of an entered setting, all of which are kept out of the log.
    static bool StartsWithName(std::string_view line);
};
