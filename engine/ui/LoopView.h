#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/Layouts.h"
#include "engine/ui/ScrollView.h"

namespace engine {

/// Shows a long list with few entries: those that scroll out of sight are used again for the ones that come in.
///
/// It sits on the same object as its scroll view. For each entry that comes into sight it asks the provider, which
/// takes one with `NewItem`, fills it and returns it. Entries may differ in length; what was not seen yet counts as
/// long as the first template.
class LoopView : public Component {
public:
    using Provider = std::function<Object*(LoopView& view, int index)>;

    /// What entries are made from.
    std::vector<std::shared_ptr<Template>> templates;
    Vector2 gap;
    float padding = 0;

    void Init(int count, Provider provider);
    int Count() const { return m_Count; }
    /// Entries in sight are asked for anew.
    void SetCount(int count, bool toStart = true);
    void RefreshShown();
    /// An entry to be filled, used before or new; by the name of its template, or the first one. Null when there is no
    /// such template.
    Object* NewItem(const std::string& name = {});
    /// Null when it is out of sight.
    Object* ItemAt(int index) const;
    std::vector<Object*> Shown() const;
    /// The first entry that is seen whole; -1 when there is none.
    int FirstInSight();
    /// Brings an entry to the beginning of the view, as far as the list reaches.
    void ScrollTo(int index);
    /// Moves as little as is needed to show an entry whole.
    void Reveal(int index);

    /// How many entries lie beside each other.
    virtual int Lanes() const { return 1; }
    int RowOf(int index) const { return index / Lanes(); }
    int ColumnOf(int index) const { return index % Lanes(); }

    void LateStep() override;
    void Destroyed() override;

protected:
    /// 0, 0: as large as the entry itself.
    virtual Vector2 Cell() const { return {}; }

private:
    struct Item {
        Ref<Object> object;
        std::string kind;
    };

    ScrollView* View();
    bool IsVertical();
    float LengthOf(int line);
    float StartOf(int line);
    /// How far the content has moved, and how much of it is seen.
    float Moved();
    float Seen();
    template <class Start>
    void MoveTo(Start start);
    void Arrange();
    bool Show(int index);
    void PutAway(Item& item);
    void Place(Object& item, int index);
    void Resize();

    int m_Count = 0;
    Provider m_Provider;
    std::vector<float> m_Lengths;  // of the lines, 0: not seen yet
    std::map<int, Item> m_Shown;
    std::vector<Item> m_Idle;
    std::string m_LastKind;
    float m_Usual = 0;
    bool m_Changed = false;
    Vector2 m_SeenPlace, m_SeenSize;
    Ref<ScrollView> m_View;
};

class LoopList : public LoopView {};

class LoopGrid : public LoopView {
public:
    int lanes = 1;
    Vector2 cell{100, 100};

    int Lanes() const override { return lanes > 0 ? lanes : 1; }

protected:
    Vector2 Cell() const override { return cell; }
};

}  // namespace engine
