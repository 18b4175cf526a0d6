#pragma once

#include <vexmora/GenICam/Vector.h>

#include <cstdint>
#include <memory>

namespace Vexmora {
namespace GenApi {

// Marked here as well: a list is only as visible as its elements.
class VEXMORA_API INode;
class VEXMORA_API IValue;

/// A list of numbers, such as the valid values of a feature. Copies share the numbers: a change shows in all of them.
template <class T>
class VEXMORA_API NumberVector
{
public:
    NumberVector();
    explicit NumberVector(size_t n); ///< n zeros
    NumberVector(const NumberVector& other);
    NumberVector& operator=(const NumberVector& other);
    virtual ~NumberVector();

    const T& operator[](size_t index) const;
    T& operator[](size_t index);
    size_t size() const;

    static void* operator new(size_t size);
    static void* operator new(size_t, void* place) { return place; }
    static void operator delete(void* memory);
    static void operator delete(void*, void*) {}

private:
    std::shared_ptr<std::vector<T>> m_elements;
};

} // namespace GenApi

namespace GenICam {
extern template class Vector<GenApi::INode*>;
extern template class Vector<GenApi::IValue*>;
} // namespace GenICam

namespace GenApi {

extern template class NumberVector<int64_t>;
extern template class NumberVector<double>;

/// Nodes of a node map, which keeps owning them.
class VEXMORA_API node_vector : public GenICam::Vector<INode*>
{
public:
    node_vector() {}
    explicit node_vector(size_t n) ///< n null pointers
        : Vector(n, nullptr)
    {}
};

class VEXMORA_API value_vector : public GenICam::Vector<IValue*>
{
public:
    value_vector() {}
    explicit value_vector(size_t n) ///< n null pointers
        : Vector(n, nullptr)
    {}
};

class VEXMORA_API int64_autovector_t : public NumberVector<int64_t>
{
public:
    using NumberVector::NumberVector;
};

class VEXMORA_API double_autovector_t : public NumberVector<double>
{
public:
    using NumberVector::NumberVector;
};

} // namespace GenApi
} // namespace Vexmora
