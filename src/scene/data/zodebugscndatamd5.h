#pragma once

#include "engine/core/counted.h"

#include <cstddef>
#include <span>
#include <string>
#include <vector>

/// Collects the digest (MD5) of every data file that the scene reads, so that one can compare what a client loaded with
/// what was built.
class ZoDebugScnDataMd5 : public engine::Counted
{
public:
    void SetScnDataMd5(std::span<const std::byte> data, const std::string& pathname);
    /// The digest of some bytes; empty for missing data. An empty file has a digest too.
    std::string GetMd5(std::span<const std::byte> data) const;
    std::string GetScnDataMd5() const;
    bool HasInfo() const;

private:
    std::vector<std::string> mInfoLst;
};
