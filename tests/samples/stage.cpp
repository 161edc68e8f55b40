// A fight with everything that a stage can show, then every place and every icon. `support/Film.h` says how to see it;
// "moments" tells what happens.
#include <cstdio>

#include "support/Film.h"
#include "support/StageShow.h"

int main(int count, char** words) try {
    tests::Film film("stage", count, words);
    tests::StageShow show;
    show.Play();
    film.Run([&] { return show.IsOver(); });
    if (film.IsUnseen()) {
        for (const std::string& moment : show.Moments()) std::puts(moment.c_str());
    }
    return 0;
} catch (const std::exception& why) {
    std::fprintf(stderr, "%s\n", why.what());
    return 1;
}
