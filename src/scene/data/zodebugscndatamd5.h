#pragma once

#include "engine/core/counted.h"

#include <cstddef>
#include <span>
#include <string>
#include <vector>

/// Notes the digest of every data file that the scene reads, to compare what a client loaded with what was built.
class ZoDebugScnDataMd5 : public engine::Counted
{
public:
    void SetScnDataMd5(std::span<const std::byte> data, const std::string& pathname);
    /// Empty for missing data; an empty file has a digest.
    std::string GetMd5(std::span<const std::byte> data) const;
    std::string GetScnDataMd5() const;
    bool HasInfo() const;

private:
    std::vector<std::string> mInfoLst;
};
