#pragma once

namespace Implement
{

class Implement
{
};

} // namespace Implement
