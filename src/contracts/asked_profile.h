#pragma once

#include "contracts/product_kernel.h"

#include <functional>

// Answered by the kernels of products that switch profiles.
class profile_changes_i : public interface_i
{
public:
    static constexpr guid iid{"{A7478138-BC83-4CD8-8666-6FEEC88B4F55}"};

    // All that the change reads and writes in the product is that of this profile.
    virtual void change_profile(int index, const std::function<void()> &change) = 0;
};

// The profile that the user sees when a dialog opens. His answer belongs to it, even when the device has
// switched to another one meanwhile.
class asked_profile
{
public:
    explicit asked_profile(product_kernel_i *product) // or null
        : m_product(product)
        , m_index(product ? product->current_profile() : 0)
    {
    }

    // The product must still be there.
    void store(const std::function<void()> &answer) const
    {
        if (auto *changes = query<profile_changes_i>(m_product))
            changes->change_profile(m_index, answer);
        else
            answer();
    }

private:
    product_kernel_i *const m_product;
    const int m_index;
};
