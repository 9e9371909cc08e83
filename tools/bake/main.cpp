// Makes the data root of the game: textures and sheets of the SVG files, and everything else as it is.
// Bakes only what has changed since the last time.

#include <fcntl.h>
#include <sys/file.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cmath>
#include <fstream>
#include <iostream>
#include <map>
#include <memory>
#include <mutex>
#include <set>
#include <thread>

#include "tools/bake/Plan.h"
#include "tools/bake/Texture.h"

namespace fs = std::filesystem;
using bake::Product;

namespace {

using Keys = std::map<std::string, uint64_t>;

// Two builds at once share the data root: the second one waits, and finds everything done.
void lock(const fs::path& file) {
    const int handle = open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
    if (handle < 0 || flock(handle, LOCK_EX) != 0)
        throw std::runtime_error(file.string() + " can't be locked");
}

Keys readKeys(const fs::path& file) {
    Keys keys;
    std::ifstream stream(file);
    uint64_t key;
    for (std::string path; stream >> key && std::getline(stream >> std::ws, path);) keys[path] = key;
    return keys;
}

void writeKeys(const fs::path& file, const Keys& keys) {
    std::ofstream stream(file);
    for (const auto& [path, key] : keys) stream << key << ' ' << path << '\n';
}

// The list of the sheets, in which the game looks for pictures that have no file of their own.
constexpr const char* sheetList = "sheets.txt";

void writeSheetList(const fs::path& root, const std::vector<Product>& plan) {
    std::ofstream stream(root / sheetList);
    for (const Product& product : plan)
        if (product.kind == Product::Kind::Sheet) stream << product.path << '\n';
}

void removeStrangers(const fs::path& root, const std::vector<Product>& plan) {
    std::set<fs::path> known{root / sheetList};
    for (const Product& product : plan) {
        for (const std::string& file : product.files()) {
            for (fs::path path = root / file; path != root; path = path.parent_path()) known.insert(path);
        }
    }
    std::vector<fs::path> strangers;
    for (const auto& entry : fs::recursive_directory_iterator(root)) {
        if (!known.contains(entry.path())) strangers.push_back(entry.path());
    }
    for (const fs::path& path : strangers) fs::remove_all(path);
}

// Draws on all cores, the large textures first. Adds the keys of those that are done, and returns the errors
// of the others.
std::vector<std::string> drawAll(const std::vector<const Product*>& products, const fs::path& root,
                                 Keys& keys) {
    std::vector<std::string> faults;
    std::vector<std::unique_ptr<bake::Texture>> textures;
    for (const Product* product : products)
        textures.push_back(std::make_unique<bake::Texture>(*product, root));
    std::ranges::sort(textures, std::greater(), [](const auto& texture) { return texture->pixels(); });

    std::vector<std::pair<bake::Texture*, int>> work;
    for (const auto& texture : textures) {
        for (int index = 0; index < texture->drawings(); ++index) work.emplace_back(texture.get(), index);
    }
    std::atomic<size_t> next = 0;
    std::mutex mutex;
    const auto draw = [&] {
        for (size_t index; (index = next++) < work.size();) {
            const auto [texture, drawing] = work[index];
            try {
                if (!texture->draw(drawing)) continue;
                const std::scoped_lock lock(mutex);
                keys[texture->product().path] = texture->product().key;
            } catch (const std::exception& fault) {
                const std::scoped_lock lock(mutex);
                faults.push_back(fault.what());
            }
        }
    };
    std::vector<std::jthread> threads;
    for (unsigned count = std::thread::hardware_concurrency(); count > 0; --count) threads.emplace_back(draw);
    threads.clear();
    return faults;
}

// A hash of the tool's own sources, so that a changed tool bakes everything again.
uint64_t seedOf(const fs::path& tool) {
    uint64_t seed = 0;
    for (const auto& entry : fs::directory_iterator(tool))
        seed += bake::hashOf(bake::contentOf(entry.path()), 0);
    return seed;
}

int run(const fs::path& tool, const fs::path& root, const std::vector<fs::path>& folders) {
    const auto start = std::chrono::steady_clock::now();
    const fs::path keyFile = root.string() + ".keys";
    fs::create_directories(root);
    lock(root.string() + ".lock");

    const std::vector<Product> plan = bake::planOf(folders, seedOf(tool));
    Keys keys = readKeys(keyFile);
    std::vector<const Product*> textures, copies;
    for (const Product& product : plan) {
        const auto exists = [&](const std::string& file) { return fs::exists(root / file); };
        const auto key = keys.find(product.path);
        if (key != keys.end() && key->second == product.key && std::ranges::all_of(product.files(), exists))
            continue;
        (product.kind == Product::Kind::Copy ? copies : textures).push_back(&product);
        keys.erase(product.path);
    }
    removeStrangers(root, plan);
    if (textures.empty() && copies.empty()) return 0;

    writeSheetList(root, plan);
    writeKeys(keyFile, keys);  // if this run is stopped, the next one does its work again
    for (const Product* product : textures) fs::create_directories((root / product->path).parent_path());
    for (const Product* copy : copies) {
        fs::create_directories((root / copy->path).parent_path());
        fs::copy_file(copy->source, root / copy->path, fs::copy_options::overwrite_existing);
        keys[copy->path] = copy->key;
    }
    const std::vector<std::string> faults = drawAll(textures, root, keys);
    writeKeys(keyFile, keys);
    for (const std::string& fault : faults) std::cerr << "bake: " << fault << '\n';
    const std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - start;
    std::cout << textures.size() - faults.size() << " textures baked and " << copies.size()
              << " files copied in " << std::round(seconds.count() * 10) / 10 << " s\n";
    return faults.empty() ? 0 : 1;
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 4) {
        std::cerr << "bake SOURCES_OF_THIS_TOOL DATA_ROOT FOLDER...\n";
        return 2;
    }
    try {
        return run(arguments[1], arguments[2], {arguments + 3, arguments + count});
    } catch (const std::exception& fault) {
        std::cerr << "bake: " << fault.what() << '\n';
        return 1;
    }
}
