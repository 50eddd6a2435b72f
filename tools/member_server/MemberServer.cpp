#include "tools/member_server/MemberServer.h"

#include "tools/member_server/Members.h"
#include "tools/member_server/Packages.h"
#include "tools/member_server/Printables.h"

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <cstdlib>
#include <fstream>
#include <httplib.h>
#include <iostream>
#include <iterator>
#include <list>
#include <mutex>
#include <optional>
#include <set>
#include <thread>

namespace {

// A copy that people can read but nobody can log in with.
Json Masked(Json value) {
    if (!value.is_structured()) return value;
    static const std::set<std::string> secrets{"pin",       "loginHash", "deviceId", "grownupGuid",
                                               "devices",   "qv-pin",    "grownup",  "qv-device-id",
                                               "device_id", "guid"};
    for (auto& [name, member] : value.items()) {
        const bool isSecret = value.is_object() && secrets.contains(name);
        member = isSecret ? Json("***") : Masked(std::move(member));
    }
    return value;
}

std::optional<std::string> FileIn(const std::filesystem::path& folder, const std::string& name) {
    if (folder.empty() || !is_regular_file(folder / name)) return std::nullopt;
    std::ifstream file(folder / name, std::ios::binary);
    return std::string(std::istreambuf_iterator<char>(file), {});
}

const char* TypeOf(const std::filesystem::path& file) {
    const std::string ending = file.extension();
    if (ending == ".pdf") return "application/pdf";
    if (ending == ".png") return "image/png";
    if (ending == ".css") return "text/css";
    return "application/octet-stream";
}

int Number(const httplib::Request& request, const char* header) {
    return std::atoi(request.get_header_value(header).c_str());
}

// A fault is the JSON of a "misbehave" order, as README.md describes it. Some faults only delay or damage the
// reply. With the others, the call isn't carried out, and ReplyInstead answers it.
bool IsCarriedOut(const Json& fault) {
    return !fault.contains("status") && !fault.contains("errors") && !fault.contains("body");
}

Reply ReplyInstead(const Json& fault) {
    Reply reply;
    reply.httpStatus = fault.value("status", 200);
    if (fault.contains("body")) reply.body = fault["body"];
    if (fault.contains("errors")) {
        reply.body = {{"status", "error"}, {"errors", Json::array()}};
        for (const Json& type : fault["errors"])
            reply.body["errors"].push_back(
                {{"type", type}, {"message", "Told to refuse: " + type.get<std::string>()}});
    }
    return reply;
}

// For the log; "" if there are none.
std::string ErrorsIn(const Reply& reply) {
    const Json errors = reply.body.is_object() ? reply.body.value("errors", Json()) : Json();
    return errors.empty() ? "" : errors.dump();
}

} // namespace

struct MemberServer::Implementation {
    explicit Implementation(const Options& options);
    ~Implementation();

    void Listen(int wantedPort);
    void AddHandlers();

    void Answer(const httplib::Request& request, httplib::Response& response);
    void SendFile(const std::string& path, const std::optional<std::string>& text,
                  httplib::Response& response);
    void SendPrintables(const httplib::Request& request, httplib::Response& response);
    void Deliver(const std::string& text, const char* type, const Json& fault,
                 std::unique_lock<std::mutex>& guard, httplib::Response& response);
    void HoldBack(int milliseconds, std::unique_lock<std::mutex>& guard);
    Json Control(const std::string& order, const Json& details);
    std::optional<Json> NextFault(const std::string& path);
    void Log(const std::string& line) const;

    std::ostream* log;
    std::function<std::int64_t()> now;
    const std::filesystem::path packages, films, content;
    httplib::Server http;
    int port = 0;
    std::string url;
    std::thread thread;

    std::mutex mutex; // guards everything below
    std::optional<Members> members;
    std::list<Json> faults;
    std::multiset<std::int64_t> delays; // when each one ends
    int behaveOrders = 0;               // how many have come; each one ends all delays
    std::condition_variable behaveOrdered;
    Json calls = Json::array();
    Json mails = Json::array();
};

MemberServer::Implementation::Implementation(const Options& options)
    : log(options.log), now(options.now), packages(options.packages), films(options.films),
      content(options.content) {
    Listen(options.port);
    members.emplace(options.data, url, [this](const std::string& to, const std::string& text) {
        mails.push_back({{"to", to}, {"text", text}});
        Log("Mail to " + to + ": " + text);
    });
    AddHandlers();
    thread = std::thread([this] { http.listen_after_bind(); });
    while (!http.is_running()) std::this_thread::yield(); // before that, the destructor couldn't stop it
}

void MemberServer::Implementation::Listen(int wantedPort) {
    http.set_keep_alive_max_count(1); // otherwise a connected client would delay shutdown
    http.set_tcp_nodelay(true);
    http.set_socket_options([](int socket) { // the library's defaults let two servers share a port
        const int yes = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });
    const char* const host = "127.0.0.1";
    bool isBound = false;
    if (wantedPort == 0) {
        port = http.bind_to_any_port(host);
        isBound = port >= 0;
    } else {
        port = wantedPort;
        isBound = http.bind_to_port(host, port);
    }
    if (!isBound) throw PortTaken("Cannot listen on port " + std::to_string(wantedPort));
    url = "http://" + std::string(host) + ":" + std::to_string(port) + "/";
}

void MemberServer::Implementation::AddHandlers() {
    http.Post("/api/(.*)", [this](const auto& request, auto& response) { Answer(request, response); });
    http.Post("/control/(.*)", [this](const auto& request, auto& response) {
        try {
            const Json details = Json::parse(request.body.empty() ? "{}" : request.body);
            response.set_content(Control(request.matches[1], details).dump(), "application/json");
        } catch (const std::exception& error) {
            response.status = 400;
            response.set_content(error.what(), "text/plain");
        }
    });
    http.Get("/packages/(.*)", [this](const auto& request, auto& response) {
        const std::string name = request.matches[1];
        SendFile("packages/" + name, Packages::Read(packages, name), response);
    });
    http.Get("/new/([^/]*)", [this](const auto& request, auto& response) {
        const std::string name = request.matches[1];
        SendFile("new/" + name, FileIn(films, name), response);
    });
    http.Get("/v4/member/([^/]+)/(\\d+)/([^/]*)",
             [this](const auto& request, auto& response) { SendPrintables(request, response); });
    http.Get("/content/(Printables|Styles|Fonts)/([^/]+)", [this](const auto& request, auto& response) {
        const std::string name = request.matches[2];
        if (const auto file = FileIn(content / std::string(request.matches[1]), name))
            response.set_content(*file, TypeOf(name));
        else
            response.status = 404;
    });
    http.Get("/link/(.*)", [this](const auto& request, auto& response) {
        const std::lock_guard guard(mutex);
        const bool isGood = members->OpenLink(request.matches[1]);
        response.set_content(isGood ? "You are logged in. Please go back to Quorvel."
                                    : "This link has been used already. Please ask for a new one.",
                             "text/plain");
    });
}

MemberServer::Implementation::~Implementation() {
    Control("behave", {});
    http.stop();
    thread.join();
}

void MemberServer::Implementation::Answer(const httplib::Request& request, httplib::Response& response) {
    std::unique_lock guard(mutex);
    const std::string path = request.matches[1];
    Json body = Json::parse(request.body.empty() ? "{}" : request.body, nullptr, false);
    if (path == "analytics") body = request.params; // sent as a web form
    Json headers;
    for (const auto& [name, value] : request.headers)
        if (name.starts_with("qv-") || name == "Content-Type") headers[name] = value;
    calls.push_back(Masked({{"path", path}, {"headers", headers}, {"body", body}}));

    Reply reply;
    const Json fault = NextFault(path).value_or(Json::object());
    if (IsCarriedOut(fault)) {
        try {
            reply = members->Answer({.path = path,
                                     .body = std::move(body),
                                     .device = request.get_header_value("qv-device-id"),
                                     .grownupId = Number(request, "qv-grownup-id"),
                                     .teacherId = Number(request, "qv-teacher-id"),
                                     .pin = request.get_header_value("qv-pin"),
                                     .curriculumVersion = Number(request, "qv-curriculum-version"),
                                     .time = now() / 1000});
        } catch (const Json::exception& error) { reply = {400, error.what()}; }
    } else {
        reply = ReplyInstead(fault);
    }
    const std::string text = reply.body.is_string() ? reply.body.get<std::string>() : reply.body.dump();
    Log(path + " " + calls.back()["body"].dump() + " -> " + std::to_string(reply.httpStatus) + " " +
        ErrorsIn(reply));

    response.status = reply.httpStatus;
    Deliver(text, "application/json", fault, guard, response);
}

// The address contains the device and grown-up ids, which together work as a login, so it's never logged or
// passed on to other pages.
void MemberServer::Implementation::SendPrintables(const httplib::Request& request,
                                                  httplib::Response& response) {
    const std::lock_guard guard(mutex);
    const std::optional<Json> child = members->FindChild(
        request.matches[1], std::atoi(request.matches[2].str().c_str()), request.matches[3]);
    response.status = child ? 200 : 403;
    Log("Games to print -> " + std::to_string(response.status));
    response.set_header("Referrer-Policy", "no-referrer");
    response.set_header("Cache-Control", "no-store");
    if (child)
        response.set_content(Printables::Page(content / "Printables", *child), "text/html");
    else
        response.set_content("Please open this page from the app.", "text/plain");
}

void MemberServer::Implementation::SendFile(const std::string& path, const std::optional<std::string>& text,
                                            httplib::Response& response) {
    std::unique_lock guard(mutex);
    const Json fault = NextFault(path).value_or(Json::object());
    const std::string body = fault.contains("body") ? fault["body"].get<std::string>() : text.value_or("");
    response.status = fault.value("status", text ? 200 : 404);
    Log(path + " -> " + std::to_string(response.status));
    Deliver(response.status < 400 ? body : "", "application/octet-stream", fault, guard, response);
}

void MemberServer::Implementation::Deliver(const std::string& text, const char* type, const Json& fault,
                                           std::unique_lock<std::mutex>& guard, httplib::Response& response) {
    HoldBack(fault.value("delay", 0), guard);
    const bool isCut = fault.value("cut", false);
    const int transferTime = fault.value("slow", 0); // for the whole text, in milliseconds
    const bool arrivesAtOnce = !isCut && transferTime <= 0;
    if (text.empty() || arrivesAtOnce) return response.set_content(text, type);
    // Sends the text in about ten pieces, with a pause before each.
    const size_t pieceSize = text.size() / 10 + 1;
    const int pause = int(double(transferTime) * double(pieceSize) / double(text.size()));
    response.set_content_provider(text.size(), type, [=, this](size_t from, size_t, httplib::DataSink& sink) {
        if (isCut && from >= text.size() / 2) return false; // closes the connection
        std::unique_lock lock(mutex);
        HoldBack(pause, lock);
        return sink.write(text.data() + from, std::min(pieceSize, text.size() - from));
    });
}

// Waits this long on the app's clock, or until somebody orders the server to behave. Meanwhile, the delay is
// in `delays`, so that HeldBack() counts it.
void MemberServer::Implementation::HoldBack(int milliseconds, std::unique_lock<std::mutex>& guard) {
    if (milliseconds <= 0) return;
    const int ordersBefore = behaveOrders;
    const auto delay = delays.insert(now() + milliseconds); // its end; the order to behave removes all delays
    const auto isOrderedToBehave = [&] { return behaveOrders != ordersBefore; };
    while (!isOrderedToBehave() && now() < *delay)
        behaveOrdered.wait_for(guard, std::chrono::milliseconds(1)); // the app's clock can't wake this thread
    if (!isOrderedToBehave()) delays.erase(delay);
}

// The first fault that matches the call. Removes a fault that has now occurred as often as ordered.
std::optional<Json> MemberServer::Implementation::NextFault(const std::string& path) {
    for (auto fault = faults.begin(); fault != faults.end(); ++fault) {
        if (!path.ends_with(fault->value("call", ""))) continue;
        const Json found = *fault;
        if (found.contains("times")) {
            const int timesLeft = found["times"].get<int>() - 1;
            (*fault)["times"] = timesLeft;
            if (timesLeft <= 0) faults.erase(fault);
        }
        return found;
    }
    return std::nullopt;
}

Json MemberServer::Implementation::Control(const std::string& order, const Json& details) {
    const std::lock_guard guard(mutex);
    if (order == "misbehave") {
        faults.push_back(details);
    } else if (order == "behave") {
        faults.clear();
        delays.clear();
        ++behaveOrders;
        behaveOrdered.notify_all();
    } else if (order == "open-mail") {
        if (mails.empty()) throw std::invalid_argument("There is no mail");
        const std::string text = mails.back()["text"];
        members->OpenLink(text.substr(text.rfind('/') + 1));
    } else if (order == "move-pupil") {
        members->MovePupil(details.at("childsId"), details.at("teacherId"));
    } else if (order == "calls") {
        return calls;
    } else if (order == "mails") {
        return mails;
    } else if (order == "events") {
        return members->Events();
    } else if (order == "data") {
        return Masked(members->Data());
    } else {
        throw std::invalid_argument("There is no order " + order);
    }
    return Json::object();
}

void MemberServer::Implementation::Log(const std::string& line) const {
    if (log) *log << line << std::endl;
}

MemberServer::MemberServer(const Options& options)
    : implementation(std::make_unique<Implementation>(options)) {}
MemberServer::~MemberServer() = default;

int MemberServer::Port() const { return implementation->port; }
std::string MemberServer::Url() const { return implementation->url; }

int MemberServer::HeldBack() const {
    const std::lock_guard guard(implementation->mutex);
    return int(std::distance(implementation->delays.upper_bound(implementation->now()),
                             implementation->delays.end()));
}

std::string MemberServer::NotUnderstood() const {
    const std::lock_guard guard(implementation->mutex);
    return implementation->members->NotUnderstood();
}

std::string MemberServer::Control(const std::string& order, const std::string& details) {
    return implementation->Control(order, Json::parse(details)).dump();
}
