/*
 * Gives a list whose elements sit in a std::vector, and the iterators that walk it. Both iterators
 * are thin wrappers around an element pointer, and the writable one derives from the constant one,
 * so it can be passed and compared wherever a constant one is expected, but not the other way
 * round. Operations that make the list grow may move its elements, after which earlier iterators,
 * pointers and references must not be used.
 */
#pragma once

#include <vexmora/Export.h>

#include <cstddef>
#include <iterator>
#include <memory>
#include <type_traits>
#include <vector>

namespace Vexmora {
namespace GenICam {

/// Random access to the constant elements of a vector. It doesn't check: callers stay between begin() and end().
template <class T>
class VectorConstIterator
{
public:
    using iterator_category = std::random_access_iterator_tag;
    using value_type = T;
    using difference_type = ptrdiff_t;
    using pointer = const T*;
    using reference = const T&;

    // The constructor has to stay implicit, because the operators below return bare pointers that
    // it turns into iterators. The const_cast lets one pointer member serve the derived writable
    // iterator too; this class itself hands out constant access only.
    VectorConstIterator(const T* element = nullptr)
        : m_element(const_cast<T*>(element))
    {}

    const T& operator*() const { return *m_element; }
    const T* operator->() const { return m_element; }
    const T& operator[](ptrdiff_t n) const { return m_element[n]; }

    // Since *this isn't constant here, this picks the += that moves the iterator, not the constant
    // overload that returns a moved copy.
    VectorConstIterator& operator++() { return *this += 1; }
    VectorConstIterator& operator--() { return *this -= 1; }
    // The pointer's own postfix step yields the old position, which becomes the returned iterator.
    VectorConstIterator operator++(int) { return m_element++; }
    VectorConstIterator operator--(int) { return m_element--; }
    VectorConstIterator& operator+=(ptrdiff_t n)
    {
        m_element += n;
        return *this;
    }
    VectorConstIterator& operator-=(ptrdiff_t n) { return *this += -n; }
    VectorConstIterator operator+=(ptrdiff_t n) const { return m_element + n; } ///< a constant iterator stays where it is
    VectorConstIterator operator-=(ptrdiff_t n) const { return m_element - n; }
    VectorConstIterator operator+(ptrdiff_t n) const { return m_element + n; }
    VectorConstIterator operator-(ptrdiff_t n) const { return m_element - n; }
    friend VectorConstIterator operator+(ptrdiff_t n, const VectorConstIterator& it) { return it + n; }

    // Counts elements, not bytes, and both iterators must belong to the same list: begin() + 5
    // minus begin() + 2 gives 3.
    ptrdiff_t operator-(const VectorConstIterator& other) const { return m_element - other.m_element; }
    bool operator==(const VectorConstIterator& other) const { return m_element == other.m_element; }
    bool operator!=(const VectorConstIterator& other) const { return m_element != other.m_element; }
    bool operator<(const VectorConstIterator& other) const { return m_element < other.m_element; }
    bool operator<=(const VectorConstIterator& other) const { return m_element <= other.m_element; }
    bool operator>(const VectorConstIterator& other) const { return m_element > other.m_element; }
    bool operator>=(const VectorConstIterator& other) const { return m_element >= other.m_element; }

protected:
    T* m_element;
};

/// The same over elements that may be changed.
template <class T>
class VectorIterator : public VectorConstIterator<T>
{
    using Base = VectorConstIterator<T>;
    using Base::m_element;

public:
    using pointer = T*;
    using reference = T&;

    VectorIterator(T* element = nullptr)
        : Base(element)
    {}

    T& operator*() const { return *m_element; }
    T* operator->() const { return m_element; }
    T& operator[](ptrdiff_t n) const { return m_element[n]; }

    // The stepping operators are repeated here because the inherited ones would return constant
    // iterators.
    VectorIterator& operator++() { return *this += 1; }
    VectorIterator& operator--() { return *this -= 1; }
    VectorIterator operator++(int) { return m_element++; }
    VectorIterator operator--(int) { return m_element--; }
    VectorIterator& operator+=(ptrdiff_t n)
    {
        m_element += n;
        return *this;
    }
    VectorIterator& operator-=(ptrdiff_t n) { return *this += -n; }
    VectorIterator operator+=(ptrdiff_t n) const { return m_element + n; }
    VectorIterator operator-=(ptrdiff_t n) const { return m_element - n; }
    VectorIterator operator+(ptrdiff_t n) const { return m_element + n; }
    // This declaration hides both subtractions of the base. The using-declaration below brings
    // back the distance between two iterators, while this one still wins for a number, so end() -
    // 1 stays writable.
    VectorIterator operator-(ptrdiff_t n) const { return m_element - n; }
    friend VectorIterator operator+(ptrdiff_t n, const VectorIterator& it) { return it + n; }
    using Base::operator-;
};

/// The list behind gcstring_vector, node_vector and value_vector. Only the library allocates, grows and frees its storage, so
/// that lists cross its boundary. Operations mean what they mean for std::vector: indices and iterators aren't checked, except
/// by `at`, which throws std::out_of_range.
template <class T>
class VEXMORA_API Vector
{
public:
    using value_type = T;
    using iterator = VectorIterator<T>;
    using const_iterator = VectorConstIterator<T>;

    Vector();
    Vector(size_t n, const T& value);
    Vector(const Vector& other);
    Vector& operator=(const Vector& other);

    // Built clients call virtual functions by their place in a table, so adding, removing or
    // reordering them breaks those clients until they are rebuilt.
    virtual ~Vector();
    virtual void assign(const Vector& other);
    virtual void assign(size_t n, const T& value);
    virtual void clear();
    // A literal 0 chooses this overload, not the iterator one, since an integer conversion beats
    // the iterator's constructor from a null pointer.
    virtual void erase(size_t index);
    virtual iterator erase(iterator pos); ///< gives the element that followed
    virtual const T& at(size_t index) const;
    virtual T& at(size_t index);
    virtual const T& back() const;
    virtual T& back();
    virtual const_iterator begin() const;
    virtual iterator begin();
    virtual size_t capacity() const;
    virtual const_iterator end() const;
    virtual iterator end();
    virtual const T& front() const;
    virtual T& front();
    virtual size_t max_size() const;
    virtual size_t size() const;
    virtual void insert(size_t index, const T& value);
    virtual iterator insert(iterator pos, const T& value); ///< gives the inserted element
    virtual bool empty() const;
    virtual void pop_back();
    virtual void push_back(const T& value);
    // Growing from 3 to 5 appends two copies of the value; shrinking drops elements from the end.
    virtual void resize(size_t n, const T& value = T());
    virtual void reserve(size_t n);

    const T& operator[](size_t index) const;
    T& operator[](size_t index);

    static void* operator new(size_t size);
    // The operator new above hides the global placement form, so it is declared again here.
    static void* operator new(size_t, void* place) { return place; }
    static void operator delete(void* memory);
    // Runs only when a constructor throws during placement new; the memory belongs to the caller,
    // so nothing is freed.
    static void operator delete(void*, void*) {}

private:
    // A unique_ptr can't be copied, so the class needs its own copy constructor and assignment.
    std::unique_ptr<std::vector<T>> m_elements;
};

} // namespace GenICam
} // namespace Vexmora
