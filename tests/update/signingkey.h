#pragma once

/// A key of the tests' own, as `openssl genpkey -algorithm ed25519` made it.
inline constexpr char SIGNING_KEY[] = "-----BEGIN PRIVATE KEY-----\n"
                                      "MC4CAQAwBQYDK2VwBCIEILlCEycLPExqOnVAWR/lNZpDDs+VYdCkkRkPCDr8lAyA\n"
                                      "-----END PRIVATE KEY-----\n";
inline constexpr char PUBLIC_KEY[] = "MCowBQYDK2VwAyEAVopgQABA9ezt7FPyNqIJsEkCVWltdGMgKK/gkyokiIY=";
