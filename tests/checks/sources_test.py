#!/usr/bin/env python3
"""What sources.py finds and what it lets pass. Each line of a table was run with g++ 12."""
import unittest

import sources

KNOWN = '''
    struct Point { float x = 0, y = 0; };
    struct Way { std::vector<Point> points; int length = 0; };
    struct Step { Point from; Kind kind; const Way* way = nullptr; };
    enum class Kind { Walk, Run };
    class Token { public: Token() = default; std::string Name() const { return m_Name; } private: std::string m_Name; };
    struct Token::State { std::string text; };
    struct Item { explicit Item(int id); std::string name; };
    Task<int> Walk(Way way, Kind kind = Kind::Walk);
    Task<> Wander(int steps, const Way& way = {});
    Task<> Until(std::function<bool()> condition, const Token& token = {});
    Task<> Go(Point to, const Token& token = {});
'''

BREAKS = '''
    co_await Until([way] { return way.length > 0; });
    co_await Until([this, way = std::move(way)] { return way.length > 0; });
    if (co_await Ask([=] { return way.length; }) > 0) Stop();
    Use(co_await Walk(way), [way] { Stop(); });
    co_await Walk(Way{points, 1});
    co_await Walk({points, 1});
    co_await Walk({.length = 1});
    co_await Walk({});
    co_await Wander(3);
    Way found{co_await Points(), 2};
    Way found = {co_await Points(), 2};
    found = {co_await Points(), 2};
    auto kept = std::make_shared<Way>(Way{points, co_await Walk(way)});
    std::array<Item, 2> items{co_await Take(1), co_await Take(2)};
    while (co_await Walk(Way{points, 1}) > 3) Stop();
    const Way found = far ? co_await Find() : Way{};
    co_await Say(late ? name : std::string("nobody"));
    co_await Say(late ? name : "nobody");
    throw Error(co_await Name());
    Use(late ? co_await Name() : throw Error("late"));
    std::unique_ptr<Item> item(new Item(co_await Take(1)));
    co_await Show(new Item(Item(1)));
    if (co_await Ask()) Stop();
    if (!(co_await Find()).empty()) Stop();
    if (co_await Walk(way) == 3) Stop();
    while (co_await Ask()) Stop();
    do Stop(); while (co_await Ask());
    for (int i = 0; co_await Ask(); ++i) Stop();
    switch (co_await Walk(way)) { case 1: Stop(); }
'''

FINE = '''
    const auto ready = [way] { return way.length > 0; }; co_await Until(std::move(ready));
    co_await Until([] { return true; });
    co_await Until([this] { return m_Ready; });
    co_await Until([&] { return way.length > 0; });
    const Way way{points, 1}; co_await Walk(way);
    if (ready) { Use(Way{points, 1}); } co_await Walk(way);
    for (const Way& way : {Way{}, Way{}}) co_await Walk(way);
    for (const auto& [name, way] : ways) { co_await Walk(way); }
    co_await Walk(Way());
    co_await Wander(3, way);
    co_await Go(Point{1, 2});
    co_await Go({1, 2});
    co_await Go(point, {});
    co_await Use(Step{point, Kind::Run});
    co_await Use(Item{3});
    co_await Use(std::string{"text"});
    list.push_back(co_await Find());
    co_await Walk(way, fast ? Kind::Run : Kind::Walk);
    co_await Say(late ? "late" : "early");
    const int length = known ? co_await Walk(way) : 0;
    const bool yes = co_await Ask(); if (yes) throw Error("late");
    if (const int length = co_await Walk(way)) Stop();
    if (const Way* found = co_await Find(); found) Stop();
    for (int i = co_await Walk(way); i < 3; i += co_await Walk(way)) Stop();
    for (const Way& way : co_await Ways()) Stop();
    if (std::ranges::any_of(ways, [](Way way) { Detach([]() -> Task<> { co_await Ask(); }()); return true; })) Stop();
    list[co_await Walk(way)] = way;
    Detach([](Way way) -> Task<> { co_await Walk(way); }(way));
    // co_await Walk(Way{});
    Say("co_await Walk(Way{})"); Say(R"(co_await Walk({}))");
'''


def complaints(code):
    found = sources.check({'known.h': KNOWN, 'try.cpp': code})
    return [line for line in found if line.startswith('try.cpp')]


class SourcesTest(unittest.TestCase):
    def test_statements_that_destroy_twice(self):
        for line in BREAKS.strip().splitlines():
            with self.subTest(line.strip()):
                self.assertTrue(complaints(f'Task<> Try() {{ {line} }}'))

    def test_statements_that_are_fine(self):
        for line in FINE.strip().splitlines():
            with self.subTest(line.strip()):
                self.assertEqual(complaints(f'Task<> Try() {{ {line}\n }}'), [])

    def test_coroutine_lambdas(self):
        captures = 'auto flow = [this]() -> Task<> { if (m_Open) co_await Close(); };'
        self.assertIn('a coroutine lambda with captures', complaints(captures)[0])
        self.assertEqual(complaints('auto flow = [this] { Detach([](Way way) -> Task<> { co_await Go(way); }(way)); };'), [])

    def test_scopes_across_waits(self):
        use = 'const engine::Scope::Use inside(m_Scope);'
        self.assertIn('Scope::Use', complaints(f'Task<> Try() {{ {use} if (m_Open) {{ co_await Close(); }} }}')[0])
        for fine in (f'{{ {use} Detach(Close()); }} co_await Close();',
                     f'co_await Close(); {use} Detach([](Way way) -> Task<> {{ co_await Go(way); }}(way));'):
            self.assertEqual(complaints(f'Task<> Try() {{ {fine} }}'), [])

    def test_includes(self):
        self.assertEqual(len(complaints('#include "../core/Flow.h"\n#include "engine/core/Flow.h"')), 1)

    def test_floors(self):
        code = '#include "game/duel/Game.h"\n#include "game/Game.h"\n#include "game/base/Sides.h"'
        orders = {'game': ['base', 'buff', 'duel']}
        for name, count in (('game/buff/Buff.h', 1), ('game/buff/Buff.cpp', 0), ('game/duel/Duel.h', 0), ('ui/Form.h', 0)):
            with self.subTest(name):
                self.assertEqual(len(sources.check({name: code}, orders)), count)

    def test_says_where(self):
        self.assertTrue(complaints('Task<> Try() {\n  co_await Walk(\n    {});\n}')[0].startswith('try.cpp:3: a braced value'))


if __name__ == '__main__':
    unittest.main()
