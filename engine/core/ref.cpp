#include "engine/core/ref.h"

#include <memory_resource>

namespace {
std::pmr::memory_resource& RecordPool()
{
    // Never deleted, because static objects may hold references until the very end of the program.
    static auto* const pool = new std::pmr::unsynchronized_pool_resource;
    return *pool;
}
}

void* Referable::LifeRecord::operator new(size_t size) { return RecordPool().allocate(size, alignof(LifeRecord)); }
void Referable::LifeRecord::operator delete(void* record, size_t size) { RecordPool().deallocate(record, size, alignof(LifeRecord)); }

Referable::~Referable() { InvalidateRefs(); }

/// Makes all references to this object null. The record outlives the object as long as a reference uses it.
void Referable::InvalidateRefs()
{
    m_HasEnded = true;    // a reference that is created from now on is null, too
    if (!m_Record)
        return;
    m_Record->IsAlive = false;
    if (m_Record->ReferenceCount == 0)    // otherwise the last reference deletes the record
        delete m_Record;
    m_Record = nullptr;
}

/// Refers to the object's life record. Creates the record if this is the first reference to the object.
Life::Life(const Referable* object)
{
    if (!object || object->m_HasEnded)    // without a record, `IsAlive` returns false
        return;
    if (!object->m_Record)
        object->m_Record = new Referable::LifeRecord{.ReferenceCount = 0, .IsAlive = true};
    m_Record = object->m_Record;
    AddReference();
}

void Life::RaiseNullError(std::string_view className) { throw Error("A reference to " + std::string(className) + " is null"); }
