#include <vexmora/GenApi/Containers.h>
#include <vexmora/GenICam/GCStringVector.h>

#include <core/StandardErrors.h>

#include <algorithm>
#include <cstdint>
#include <stdexcept>
#include <utility>

namespace Vexmora::GenICam {

static const Place here{"GenApi\\GCStringVector.cpp", "Vexmora::GenICam::gcstring_vector::"};

namespace {

/// Lists of texts report failures of their storage as library exceptions; lists of pointers let the standard errors pass.
template <class T, class Call>
auto Reported(const char* operation, Call&& call, int line = __builtin_LINE()) -> decltype(call())
{
    if constexpr (!std::is_same_v<T, gcstring>) {
        return call();
    } else {
        const Site site = here.At(operation, line);
        try {
            return TranslateBadAlloc(site, call);
        } catch (const std::length_error& caught) {
            Raise(site, VEXMORA_ERR_GENICAM_OUT_OF_RANGE, FormatGenICamExceptionMessage("OutOfRangeException", caught.what()));
        }
    }
}

template <class T>
void Reserve(std::vector<T>& elements, size_t n)
{
    if (n > elements.max_size())
        throw std::length_error("vector<T> too long");
    elements.reserve(n);
}

/// Makes room for n more elements; the storage grows by half.
template <class T>
void Grow(std::vector<T>& elements, size_t n)
{
    const size_t capacity = elements.capacity();
    if (n > elements.max_size() - elements.size())
        throw std::length_error("vector<T> too long");
    if (const size_t needed = elements.size() + n; needed > capacity)
        Reserve(elements, std::max(needed, std::min(capacity + capacity / 2, elements.max_size())));
}

} // namespace

template <class T>
Vector<T>::Vector()
    : m_elements(std::make_unique<std::vector<T>>())
{}

template <class T>
Vector<T>::Vector(size_t n, const T& value)
    : Vector()
{
    Vector::assign(n, value);
}

template <class T>
Vector<T>::Vector(const Vector& other)
    : m_elements(std::make_unique<std::vector<T>>(*other.m_elements))
{}

template <class T>
Vector<T>::~Vector() = default;

template <class T>
Vector<T>& Vector<T>::operator=(const Vector& other)
{
    assign(other);
    return *this;
}

template <class T>
void Vector<T>::assign(const Vector& other)
{
    const auto copy = [&] { *m_elements = *other.m_elements; };
    if constexpr (std::is_same_v<T, gcstring>)
        TranslateBadAlloc(here.At("operator ="), copy);
    else
        copy();
}

template <class T>
void Vector<T>::assign(size_t n, const T& value)
{
    const T copy(value); // may be an element of this list
    m_elements->clear();
    Grow(*m_elements, n);
    m_elements->assign(n, copy);
}

template <class T>
void Vector<T>::clear()
{
    m_elements->clear();
}

template <class T>
void Vector<T>::erase(size_t index)
{
    m_elements->erase(m_elements->begin() + ptrdiff_t(index));
}

template <class T>
auto Vector<T>::erase(iterator pos) -> iterator
{
    const ptrdiff_t index = pos - begin();
    erase(size_t(index));
    return begin() + index;
}

template <class T>
const T& Vector<T>::at(size_t index) const
{
    if (index >= m_elements->size())
        throw std::out_of_range("invalid vector<T> subscript");
    return (*m_elements)[index];
}

template <class T>
T& Vector<T>::at(size_t index)
{
    return const_cast<T&>(std::as_const(*this).at(index));
}

template <class T>
void Vector<T>::insert(size_t index, const T& value)
{
    const T copy(value); // may be an element of this list
    Grow(*m_elements, 1);
    m_elements->insert(m_elements->begin() + ptrdiff_t(index), copy);
}

template <class T>
auto Vector<T>::insert(iterator pos, const T& value) -> iterator
{
    const ptrdiff_t index = pos - begin();
    Reported<T>("insert", [&] { insert(size_t(index), value); });
    return begin() + index;
}

template <class T>
void Vector<T>::push_back(const T& value)
{
    Reported<T>("push_back", [&] { Vector::insert(m_elements->size(), value); });
}

template <class T>
void Vector<T>::resize(size_t n, const T& value)
{
    Reported<T>("resize", [&] {
        const T copy(value); // may be an element of this list
        if (n > m_elements->size())
            Grow(*m_elements, n - m_elements->size());
        m_elements->resize(n, copy);
    });
}

template <class T>
void Vector<T>::reserve(size_t n)
{
    Reported<T>("reserve", [&] { Reserve(*m_elements, n); });
}

// clang-format off
template <class T> const T& Vector<T>::operator[](size_t index) const { return (*m_elements)[index]; }
template <class T> T& Vector<T>::operator[](size_t index)             { return (*m_elements)[index]; }
template <class T> const T& Vector<T>::back() const                   { return m_elements->back(); }
template <class T> T& Vector<T>::back()                               { return m_elements->back(); }
template <class T> const T& Vector<T>::front() const                  { return m_elements->front(); }
template <class T> T& Vector<T>::front()                              { return m_elements->front(); }
template <class T> void Vector<T>::pop_back()                         { m_elements->pop_back(); }
template <class T> size_t Vector<T>::size() const                     { return m_elements->size(); }
template <class T> bool Vector<T>::empty() const                      { return m_elements->empty(); }
template <class T> size_t Vector<T>::capacity() const                 { return m_elements->capacity(); }
template <class T> size_t Vector<T>::max_size() const                 { return SIZE_MAX / sizeof(T); }

// The iterators of an empty list are null, whatever its capacity.
template <class T> auto Vector<T>::begin() const -> const_iterator { return empty() ? nullptr : m_elements->data(); }
template <class T> auto Vector<T>::begin() -> iterator             { return empty() ? nullptr : m_elements->data(); }
template <class T> auto Vector<T>::end() const -> const_iterator   { return begin() + ptrdiff_t(size()); }
template <class T> auto Vector<T>::end() -> iterator               { return begin() + ptrdiff_t(size()); }
// clang-format on

template <class T>
void* Vector<T>::operator new(size_t size)
{
    return Reported<T>("operator new", [&] { return ::operator new(size); });
}

template <class T>
void Vector<T>::operator delete(void* memory)
{
    ::operator delete(memory);
}

template class Vector<gcstring>;
template class Vector<GenApi::INode*>;
template class Vector<GenApi::IValue*>;

} // namespace Vexmora::GenICam

namespace Vexmora::GenApi {

template <class T>
NumberVector<T>::NumberVector()
    : NumberVector(0)
{}

template <class T>
NumberVector<T>::NumberVector(size_t n)
    : m_elements(std::make_shared<std::vector<T>>(n))
{}

// clang-format off
template <class T> NumberVector<T>::NumberVector(const NumberVector&) = default;
template <class T> NumberVector<T>& NumberVector<T>::operator=(const NumberVector&) = default;
template <class T> NumberVector<T>::~NumberVector() = default;
template <class T> const T& NumberVector<T>::operator[](size_t index) const { return (*m_elements)[index]; }
template <class T> T& NumberVector<T>::operator[](size_t index)             { return (*m_elements)[index]; }
template <class T> size_t NumberVector<T>::size() const                     { return m_elements->size(); }
template <class T> void* NumberVector<T>::operator new(size_t size)         { return ::operator new(size); }
template <class T> void NumberVector<T>::operator delete(void* memory)      { ::operator delete(memory); }
// clang-format on

template class NumberVector<int64_t>;
template class NumberVector<double>;

} // namespace Vexmora::GenApi
