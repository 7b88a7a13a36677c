#pragma once

#include "engine/core/component.h"

#include <map>

/// The components that were looked for below its node, by path and class.
class DlgCache : public engine::Component
{
public:
    void CacheFindCompnent(const std::string& path, const engine::Type* type, engine::Component* comp);
    /// Looks up an earlier search; true also when that one had found nothing.
    bool GetFindCompnent(const std::string& path, const engine::Type* type, engine::Component*& result) const;

protected:
    void Dead() override;

private:
    std::unordered_map<std::string, std::map<const engine::Type*, engine::Ref<engine::Component>>> mFindCache;
};
