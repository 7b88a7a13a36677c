---@meta

-- What scripts can call, for editors with the Lua language server. It is never run. What is written in Lua itself comes
-- first; the rest the build takes from the client's classes and headers. Sentences in brackets are said of several
-- members together.

---Runs a function after (1), before (2) or in place of (3) an operation of the client, which has one such function at a
---time; nil takes it off. In an operation that overrides another one, 8 runs that one and then the function, and 16 the
---other way round.
---@param operation string "ZoFoo.Bar", or "ZoFoo.Bar(int, float)" where there are several
---@param flag integer
---@param run? function gets the object, then the arguments
function hotfix(operation, flag, run) end

---Whether it is nil, or an object that was destroyed.
---@param value any
---@return boolean
function isnull(value) end

---Functions that wait across frames.
Routine = {}

---Runs the function at once, up to its first wait.
---@param run function
---@param ... any its arguments
---@return Routine.Handle
function Routine.Start(run, ...) end

---Waits for the next frame; for seconds of game time; for the next fixed step ("fixed"); until a function gives true;
---or for the end of another routine.
---@param what? any
function Routine.Wait(what) end

---Functions that are told of something: `x.OnMove = x.OnMove + f` adds one, `- f` takes it off, and `x.OnMove = f`
---drops all others. `local kept = x.OnMove` keeps them, and `x.OnMove = kept` brings them back.
---@class event
---@operator add(function): event
---@operator sub(function): event

---An object's own list, which always shows what is there now. `#list`, `list[i]` from 1 and `pairs(list)` work;
---`ipairs`, `unpack` and the functions of `table` do not. Nothing can be written into it, but a member that can be set
---takes a new table. Before you add or remove things while you walk it, copy it:
---`local copy = {} for i, item in pairs(list) do copy[i] = item end`
---@class livelist<T>: { [integer]: T }

---The same for a map: `#map`, `map[key]` and `pairs(map)` work; `next` does not.
---@class livemap<K, V>: { [K]: V }

---A point or direction on the screen.
---@class vec2
---@field x number
---@field y number
---@operator add(vec2): vec2
---@operator sub(vec2): vec2
---@operator unm: vec2
---@operator mul(vec2|number): vec2
---@operator div(number): vec2
---@overload fun(x?: number, y?: number): vec2
vec2 = {}

---@return vec2
function vec2:Copy() end

---This one where t is 0, the other where it is 1.
---@param to vec2
---@param t number
---@return vec2
function vec2:Lerp(to, t) end

---@param other vec2
---@return number
function vec2:Dot(other) end

---@return number
function vec2:Length() end

---@param other vec2
---@return number
function vec2:Distance(other) end

---With a length of 1; zero stays zero.
---@return vec2
function vec2:Normalised() end

---A point, direction or size in the world, in metres; y is up. What an object gives is a copy: to move the object, give
---it a whole new one.
---@class vec3
---@field x number
---@field y number
---@field z number
---@operator add(vec3): vec3
---@operator sub(vec3): vec3
---@operator unm: vec3
---@operator mul(vec3|number): vec3
---@operator div(number): vec3
---@overload fun(x?: number, y?: number, z?: number): vec3
vec3 = {}

---@return vec3
function vec3:Copy() end

---This one where t is 0, the other where it is 1.
---@param to vec3
---@param t number
---@return vec3
function vec3:Lerp(to, t) end

---@param other vec3
---@return number
function vec3:Dot(other) end

---@return number
function vec3:Length() end

---@param other vec3
---@return number
function vec3:Distance(other) end

---With a length of 1; zero stays zero.
---@return vec3
function vec3:Normalised() end

---@param other vec3
---@return vec3
function vec3:Cross(other) end

---Four numbers.
---@class vec4
---@field x number
---@field y number
---@field z number
---@field w number
---@operator add(vec4): vec4
---@operator sub(vec4): vec4
---@operator unm: vec4
---@operator mul(vec4|number): vec4
---@operator div(number): vec4
---@overload fun(x?: number, y?: number, z?: number, w?: number): vec4
vec4 = {}

---@return vec4
function vec4:Copy() end

---This one where t is 0, the other where it is 1.
---@param to vec4
---@param t number
---@return vec4
function vec4:Lerp(to, t) end

---@param other vec4
---@return number
function vec4:Dot(other) end

---@return number
function vec4:Length() end

---@param other vec4
---@return number
function vec4:Distance(other) end

---With a length of 1; zero stays zero.
---@return vec4
function vec4:Normalised() end

---A rotation. Multiplied by another it is both, by a vector it turns that.
---@class quat
---@field x number
---@field y number
---@field z number
---@field w number
---@operator mul(quat): quat
---@operator mul(vec3): vec3
---@overload fun(x?: number, y?: number, z?: number, w?: number): quat
quat = {}

---@return quat
function quat:Copy() end

---@return quat
function quat:Inverse() end

---Its parts go from 0 to 1.
---@class Color
---@field r number
---@field g number
---@field b number
---@field a number
---@operator add(Color): Color
---@operator sub(Color): Color
---@operator unm: Color
---@operator mul(Color|number): Color
---@operator div(number): Color
---@overload fun(r?: number, g?: number, b?: number, a?: number): Color
Color = {}

---@return Color
function Color:Copy() end

---This one where t is 0, the other where it is 1.
---@param to Color
---@param t number
---@return Color
function Color:Lerp(to, t) end

---A rectangle.
---@class Rect
---@field x number
---@field y number
---@field width number
---@field height number
---@overload fun(x?: number, y?: number, width?: number, height?: number): Rect
Rect = {}

---@return Rect
function Rect:Copy() end

---A box along the axes of the world.
---@class Box
---@field centre vec3
---@field extents vec3
---@overload fun(centre?: vec3, extents?: vec3): Box
Box = {}

---@return Box
function Box:Copy() end

---@return vec3
function Box:Minimum() end

---@return vec3
function Box:Maximum() end

---@return vec3
function Box:Size() end

---A half-line.
---@class Ray
---@field origin vec3
---@field direction vec3
---@overload fun(origin?: vec3, direction?: vec3): Ray
Ray = {}

---@return Ray
function Ray:Copy() end

---@param distance number
---@return vec3
function Ray:At(distance) end
