#pragma once

#include <string>

/// The values that a deployment gives the program: signing keys, application ids, access tokens and addresses. They are
/// in a file that is never part of the repository, with lines "NAME:VALUE". Without the file they are empty. The names
/// are those of the settings in platform.h and those that classes enter here; tools/webservice.py reads the same file.
/// "CertificateFile" names a file beside it, with the certificates (PEM) of an authority that is trusted besides the
/// system's own.
class BuildSettings
{
public:
    /// Reads the file. The program calls this before the first frame (`game --settings FILE`). It throws when the file
    /// can't be read, or has a value that doesn't fit its setting.
    static void Load(const std::string& path);

    /// Tells whether a value fits its setting.
    using Check = bool (*)(const std::string& value);
    /// Enters a setting, at namespace scope beside the class that has it. Without a check any value fits.
    static bool Enter(const std::string& name, std::string& setting, Check fits = nullptr);
    /// Whether a line begins with the name of an entered setting. The log shows none of these.
    static bool StartsWithName(std::string_view line);
};
