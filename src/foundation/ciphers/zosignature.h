#pragma once

#include <string>

/// Checks the signed texts that the client receives.
class ZoSignature
{
public:
    /// The key text of the public key; a deployment that signs its texts gives its own in the build settings.
    static inline std::string mKeyText =
        "<BitStrength>1024</BitStrength><RSAKeyValue><Modulus>"
        "ndORiS3YAk0lJ64PySXdz4scZmYkEQSi7MQ59/qi4rSOwjtiQKqPQNV/7zTYY8fupwU4AgvfwyrNHQVxOxnkIVTA9+cRUHDn7zTeNhWZ+LUx"
        "Y6zqUDQTGP5M/9agbjwCf6S+sE55ujegtedNu9m6DFDMOcQALGVWIsHVfV1sQVM="
        "</Modulus><Exponent>AQAB</Exponent></RSAKeyValue>";

    static bool VerifyFile(const std::string& filepath);

    /// Checks a file on a worker thread. A missing file is logged as an error.
    bool VerifyInThread(const std::string& filepath);
    /// Ends this object: every later check on a worker thread fails.
    void Release();

private:
    bool mIsReleased = false;
};
