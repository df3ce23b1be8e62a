"""The help desk: articles in topics, and letters that somebody answers after ten seconds.

Each file in helpdesk/en/ with a number is a topic: its <title> is the topic's name, and each <h1> begins an article. The others
are pages of their own, http://127.0.0.1:7070/help/privacy, and what is answered to letters. A folder beside it, such as
helpdesk/de/, has the same files in another language; those that it lacks are English. Articles keep their order, by which they
are known.
"""
import pathlib, re

import accounts
from players import words
from serve import Refused, call, do, now, row, rows, table

PLACE = pathlib.Path(__file__).with_name("helpdesk")
ANSWERED_AFTER = 10  # seconds
SENT_TWICE = 600     # so long a letter with the same words is the same one

table("letters", "id integer primary key, uid text", "uid")
table("letter_lines", "id integer primary key, letter int, is_agent int, body text, time int", "letter")


# --- articles

def page(name, language):
    own = PLACE / language / name
    return (own if re.fullmatch(r"\w+", language) and own.exists() else PLACE / "en" / name).read_text()


def language_of(request):
    """The game names its own, a browser those that its user reads."""
    read = request.headers.get("Accept-Language", "").split(",")[0]
    chinese = "zhTraditional" if re.search("TW|HK|MO|Hant", read) else "zhSimplified"
    return request.query.get("locale") or (chinese if read.startswith("zh") else re.split("[-;]", read)[0])


def topics(language):
    for number, file in enumerate(sorted((PLACE / "en").glob("[0-9]*.html")), 1):
        text = page(file.name, language)
        found = re.findall(r"<h1>(.*?)</h1>(.*?)(?=<h1>|\Z)", text, re.S)
        yield {"id": number, "name": re.search(r"<title>(.*?)</title>", text)[1], "category_id": 1,
               "articles": [{"id": number * 100 + i, "title": title, "body": body.strip()}
                            for i, (title, body) in enumerate(found, 1)]}


@call("GET", "/help/categories")
async def categories(request, body): return {"categories": [{"id": 1, "name": "Match"}]}


@call("GET", "/help/sections")
async def sections(request, body):
    return {"sections": [{key: each[key] for key in ("id", "name", "category_id")} for each in topics(language_of(request))]}


@call("GET", "/help/articles")
async def articles(request, body):
    asked = request.query.get("section", "")
    return {"articles": [article for each in topics(language_of(request)) if asked in ("", str(each["id"]))
                         for article in each["articles"]]}


for name in ("privacy", "terms", "survey"):
    def serve_page(name):
        @call("GET", f"/help/{name}", raw=True)
        async def answer_page(request, body): return page(f"{name}.html", language_of(request))
    serve_page(name)


# --- letters

def keywords(text): return {word for word in re.findall(r"[^\W\d_]{4,}", re.sub("<.*?>", "", text).lower())}


def reply_to(text, language):
    """Names the article that has most in common with the letter."""
    asked = keywords(text.split("-----")[0])
    known = [article for each in topics(language) for article in each["articles"]]
    best = max(known, key=lambda each: 5 * len(asked & keywords(each["title"])) + len(asked & keywords(each["body"])))
    unclear, helpful = page("replies.txt", language).splitlines()
    return helpful.format(best["title"]) if asked & keywords(best["title"] + best["body"]) else unclear


def answer(uid, language):
    """What somebody would have written meanwhile."""
    for letter in rows("select id from letters where uid=?", uid):
        last = row("select * from letter_lines where letter=? order by id desc", letter["id"])
        if not last["is_agent"] and now() >= last["time"] + ANSWERED_AFTER:
            write(letter["id"], reply_to(last["body"], language), True, last["time"] + ANSWERED_AFTER)


def write(letter, body, is_agent=False, time=None):
    do("insert into letter_lines(letter, is_agent, body, time) values(?,?,?,?)", letter, is_agent, body, time or now())


def told(letter):
    lines = lines_of(letter)
    return {"id": letter, "comment_count": len(lines), "status": "open", "last_comment": lines[-1]["body"],
            "has_agent": any(each["is_agent"] for each in lines), "updated_at": lines[-1]["created_at"]}


def lines_of(letter):
    return [{"id": each["id"], "request_id": letter, "body": each["body"], "is_agent": bool(each["is_agent"]),
             "created_at": each["time"]} for each in rows("select * from letter_lines where letter=? order by id", letter)]


def own(request):
    uid, letter = accounts.player(request), int(request.match_info["letter"])
    if not row("select 1 from letters where id=? and uid=?", letter, uid): raise Refused("help.no_such_letter", 404)
    answer(uid, language_of(request))
    return letter


@call("GET", "/help/requests")
async def letters(request, body):
    uid = accounts.player(request)
    do("update players set language=? where uid=?", language_of(request), uid)  # each game asks as it begins
    answer(uid, language_of(request))
    found = [told(each["id"]) for each in rows("select id from letters where uid=?", uid)]
    return {"requests": sorted(found, key=lambda each: -each["updated_at"])}


@call("POST", "/help/requests")
async def begin(request, body):
    uid, text = accounts.player(request), words(body, "body", 5000)
    if not text: raise Refused("help.empty", 400)
    sent = row("select letter from letter_lines join letters on letters.id=letter where uid=? and body=? and time>?",
               uid, text, now() - SENT_TWICE)  # and he never heard that it has come
    if sent: return {"request": told(sent["letter"])}
    letter = do("insert into letters(uid) values(?)", uid).lastrowid
    write(letter, text)
    return {"request": told(letter)}


@call("GET", "/help/requests/{letter:[0-9]+}/comments")
async def read(request, body): return {"comments": lines_of(own(request))}


@call("POST", "/help/requests/{letter:[0-9]+}/comments")
async def go_on(request, body):
    letter, text = own(request), words(body, "body", 5000)
    if not text: raise Refused("help.empty", 400)
    write(letter, text)
    return {"comment": lines_of(letter)[-1]}
