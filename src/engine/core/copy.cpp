/*
 * Copies an object by letting it describe its fields twice. CopyFields has the original write its
 * fields into a Store, then has the target read them back in the same order and with the same
 * types. Names are ignored and nothing checks the bounds, so both descriptions must visit the same
 * fields. The same way of describing also serves to visit or empty the references of an object.
 */
#include "engine/core/copy.h"

#include "engine/core/curve.h"
#include "engine/core/idlefields.h"

#include <cstring>

namespace engine
{

namespace
{

/// A writer and a reader over the same store, filled in the order in which the class describes itself.
struct Store
{
    std::vector<std::byte> plain;
    std::vector<std::string> texts;
    std::vector<Curve> curves;
    std::vector<Ref<Object>> references;
};

class Copier : public Fields
{
public:
    // A null `copies` makes a writer, anything else a reader, even when the map is empty.
    Copier(Store& store, const Copies* copies) : Fields(copies != nullptr), mStore(store), mCopies(copies) {}

    void operator()(const char*, bool& value) override { Plain(value); }
    void operator()(const char*, std::uint8_t& value) override { Plain(value); }
    void operator()(const char*, std::int16_t& value) override { Plain(value); }
    void operator()(const char*, std::int32_t& value) override { Plain(value); }
    void operator()(const char*, std::uint32_t& value) override { Plain(value); }
    void operator()(const char*, std::int64_t& value) override { Plain(value); }
    void operator()(const char*, float& value) override { Plain(value); }
    void operator()(const char*, vec2& value) override { Plain(value); }
    void operator()(const char*, vec3& value) override { Plain(value); }
    void operator()(const char*, vec4& value) override { Plain(value); }
    void operator()(const char*, quat& value) override { Plain(value); }
    void operator()(const char*, Color& value) override { Plain(value); }
    void operator()(const char*, Rect& value) override { Plain(value); }
    void operator()(const char*, Box& value) override { Plain(value); }
    void operator()(const char*, std::string& value) override { Listed(mStore.texts, mText, value); }
    void operator()(const char*, Curve& value) override { Listed(mStore.curves, mCurve, value); }
    using Fields::operator();

protected:
    void Choice(const char*, std::int32_t& value, const std::type_info&) override { Plain(value); }
    void Reference(const char*, Ref<Object>& object, const std::type_info&) override
    {
        Listed(mStore.references, mReference, object);
        if (!IsReading())
            return;
        // Looked up by identity, so that a destroyed original is found too. If A and B were copied
        // to A2 and B2, a reference to B becomes one to B2. A reference to something outside the
        // map stays on the original.
        if (const auto copy = mCopies->find(object.Identity()); copy != mCopies->end())
            object = copy->second;
    }
    bool BeginRecord(const char*) override { return true; }
    void EndRecord() override {}
    bool BeginList(const char*, std::size_t& count) override
    {
        // The count goes among the plain bytes ahead of the elements, and the reader hands it back
        // through the parameter.
        Plain(count);
        return true;
    }
    void EndList() override {}

private:
    template <class T>
    void Plain(T& value)
    {
        if (IsReading())
        {
            // The values lie without gaps: after a bool at 0, a float takes bytes 1 to 4. Such a
            // place may not be aligned for its type, so the bytes are copied and not read through
            // a pointer.
            std::memcpy(&value, mStore.plain.data() + mPlain, sizeof value);
            mPlain += sizeof value;
        }
        else
        {
            const std::size_t at = mStore.plain.size();
            mStore.plain.resize(at + sizeof value);
            std::memcpy(mStore.plain.data() + at, &value, sizeof value);
        }
    }
    template <class T>
    void Listed(std::vector<T>& list, std::size_t& place, T& value)
    {
        // Each list has its own place. For a text, a curve and a text, the reader takes texts[0],
        // curves[0] and texts[1].
        if (IsReading())
            value = list[place++];
        else
            list.push_back(value);
    }

    Store& mStore;
    const Copies* mCopies;
    std::size_t mPlain = 0, mText = 0, mCurve = 0, mReference = 0;
};

class ReferenceVisitor : public IdleFields
{
public:
    explicit ReferenceVisitor(const std::function<void(Ref<Object>&)>& visit) : IdleFields(false), mVisit(visit) {}

protected:
    void Reference(const char*, Ref<Object>& object, const std::type_info&) override { mVisit(object); }
    // True lets the description go on into records and lists, so that the references inside them
    // are visited too.
    bool BeginRecord(const char*) override { return true; }
    bool BeginList(const char*, std::size_t&) override { return true; }

private:
    const std::function<void(Ref<Object>&)>& mVisit;
};

} // namespace

void CopyFields(Object& from, Object& to, const Copies& copies)
{
    Store store;
    Copier writer(store, nullptr);
    from.Describe(writer);
    Copier reader(store, &copies);
    to.Describe(reader);
}

void VisitReferences(Object& object, const std::function<void(Ref<Object>&)>& visit)
{
    ReferenceVisitor visitor(visit);
    object.Describe(visitor);
}

void DropReferences(Object& object)
{
    // Each assignment lets go of one hold, which frees the object if it was the last.
    VisitReferences(object, [](Ref<Object>& reference) { reference = nullptr; });
}

} // namespace engine
