#pragma once

#include <vexmora/GenApi/IValue.h>

namespace Vexmora::GenApi {

/// A group of features; the category "Root" is the top of a node map's feature tree.
class VEXMORA_API ICategory : virtual public IValue
{
public:
    /// Replaces the list's contents with the features and categories in this one, in their order.
    virtual void GetFeatures(value_vector& features) const = 0;

protected:
    ICategory& operator=(const ICategory&) = default; // see IValue
};

} // namespace Vexmora::GenApi
